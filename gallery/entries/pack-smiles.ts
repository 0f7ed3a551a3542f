/*
 * Has packAtlas build the entry for the Smiles atlas.
 */
import { packAtlas } from '../packAtlas';

export default packAtlas('Smiles', 'Smiles');
