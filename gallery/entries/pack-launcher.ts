/*
 * Has packAtlas build the entry for the Launcher atlas.
 */
import { packAtlas } from '../packAtlas';

export default packAtlas('Launcher', 'Launcher');
