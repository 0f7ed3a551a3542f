import { CurrencySlider } from './CurrencySlider';
import { Slider } from './Slider';

/** Classes that configurations create by name. */
export const sliderClasses = { CurrencySlider, Slider };
