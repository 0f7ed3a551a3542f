/*
 * Has packAtlas build the entry for the Controls atlas.
 */
import { packAtlas } from '../packAtlas';

export default packAtlas('Controls', 'Controls');
