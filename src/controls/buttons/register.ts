import { Button } from './Button';
import { TButton } from './TButton';

/** What configurations make by name. */
export const buttonClasses = { Button, TButton };
