/*
 * Has packAtlas build the entry titled 'Tables and seats'.
 */
import { packAtlas } from '../packAtlas';

export default packAtlas('Tables and seats', 'Table');
