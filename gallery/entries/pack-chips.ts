/*
 * Has packAtlas build the entry for the ChipsNormal atlas.
 */
import { packAtlas } from '../packAtlas';

export default packAtlas('Chips', 'ChipsNormal');
