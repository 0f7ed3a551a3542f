import { CurrencySlider } from './CurrencySlider';
import { Slider } from './Slider';

/** What configurations make by name. */
export const sliderClasses = { CurrencySlider, Slider };
