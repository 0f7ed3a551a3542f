/*
 * Has packAtlas build the entry for the Lobby atlas.
 */
import { packAtlas } from '../packAtlas';

export default packAtlas('Lobby', 'Lobby');
