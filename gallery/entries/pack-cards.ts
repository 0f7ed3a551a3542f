/*
 * Has packAtlas build the entry for the CardsClassicM card pieces.
 */
import { packAtlas } from '../packAtlas';

export default packAtlas('Pieces of the cards', 'CardsClassicM', 'localCards');
