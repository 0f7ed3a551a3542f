/*
 * Holds the fixed list of house players as plain constants. One helper turns a row of values into
 * a person without an id, and the last step of the list adds the id from the row's position.
 */
import type { Profile } from '../accounts/Account';
import type { Character } from './decide';

/** A house player. They play when no other players are there. */
export interface Person extends Profile, Character {}

/**
 * The result has no uuid, because only the list below knows the position that the uuid is made of.
 * The avatar is given without its prefix: 'fox' becomes 'avatar-fox'.
 */
const person = (
  nickname: string,
  avatar: string,
  country: string,
  city: string,
  level: number,
  loose: number,
  bold: number,
): Omit<Person, 'uuid'> => ({ nickname, avatar: `avatar-${avatar}`, country, city, level, loose, bold });

/**
 * Positions count from 0, so the ids run from house-0 to house-23. A row inserted in the middle
 * gives all later people another id, so add new ones at the end. Country codes are strings to keep
 * leading zeros, as in '008'.
 */
export const PEOPLE: readonly Person[] = [
  person('mara_k', 'fox', '276', 'Leipzig', 4, 0.3, 0.7),
  person('tomsen', 'bear', '208', 'Aarhus', 2, 0.6, 0.3),
  person('elio', 'owl', '380', 'Torino', 5, 0.2, 0.5),
  person('rosalind', 'cat', '826', 'Leeds', 3, 0.4, 0.6),
  person('bram', 'lion', '528', 'Utrecht', 1, 0.8, 0.4),
  person('ines.v', 'panda', '620', 'Braga', 3, 0.5, 0.8),
  person('kasimir', 'wolf', '616', 'Lublin', 4, 0.3, 0.9),
  person('yuki', 'rabbit', '392', 'Nara', 2, 0.4, 0.2),
  person('oda', 'frog', '578', 'Bergen', 1, 0.9, 0.5),
  person('niko_p', 'tiger', '300', 'Patras', 3, 0.6, 0.7),
  person('Lotta', 'koala', '752', 'Lund', 2, 0.5, 0.4),
  person('paco', 'monkey', '724', 'Bilbao', 4, 0.7, 0.8),
  person('zsófi', 'hamster', '348', 'Szeged', 2, 0.4, 0.5),
  person('Emeka', 'gorilla', '566', 'Enugu', 5, 0.3, 0.6),
  person('aino', 'penguin', '246', 'Oulu', 3, 0.2, 0.3),
  person('tarek', 'horse', '818', 'Giza', 2, 0.6, 0.6),
  person('Maëlle', 'unicorn', '250', 'Nantes', 4, 0.4, 0.7),
  person('ravi', 'octopus', '356', 'Pune', 3, 0.5, 0.5),
  person('besa', 'raccoon', '008', 'Durrës', 1, 0.8, 0.2),
  person('juno', 'dog', '124', 'Halifax', 2, 0.6, 0.4),
  person('Caio', 'parrot', '076', 'Recife', 4, 0.5, 0.9),
  person('fern', 'mouse', '554', 'Nelson', 1, 0.7, 0.3),
  person('Ondřej', 'boar', '203', 'Brno', 3, 0.3, 0.5),
  person('Salka', 'chick', '352', 'Akureyri', 2, 0.5, 0.6),
].map((each, at) => ({ ...each, uuid: `house-${at}` }));
