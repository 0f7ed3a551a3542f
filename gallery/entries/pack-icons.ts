/*
 * Has packAtlas build the entry for the Icons atlas.
 */
import { packAtlas } from '../packAtlas';

export default packAtlas('Icons', 'Icons');
