import { AutosizeTextArea } from './AutosizeTextArea';
import { KeyboardTButton } from './KeyboardTButton';
import { StatusButton } from './StatusButton';
import { TextArea } from './TextArea';
import { TextInput } from './TextInput';

/** Classes that configurations create by name. */
export const inputClasses = { AutosizeTextArea, KeyboardTButton, StatusButton, TextArea, TextInput };
