/*
 * Derives medals and awards from a player's level and returns them as XML. No award is stored: the
 * list is worked out from the level each time, and its ids carry enough to build a single award
 * later without the player's profile.
 */
import type { Profile } from '../accounts/Account';
import { xml } from '../xml';

/** Medals. Every player from `level` upwards has one. */
const MEDALS = [
  {
    id: 'regular',
    level: 3,
    type: 'MEDAL',
    name: 'Regular',
    icon: 'sports-medal',
    description: 'Has played a thousand hands.',
  },
  {
    id: 'champion',
    level: 4,
    type: 'MEDAL',
    name: 'Champion',
    icon: 'trophy',
    description: 'Has won a tournament.',
  },
  {
    id: 'legend',
    level: 5,
    type: 'ICON',
    name: 'Legend',
    icon: 'crown',
    description: 'Has topped the yearly leaderboard.',
  },
];

/**
 * Months count from zero in Date.UTC, so this is 17 May 2024. All awards share this time.
 */
const GRANTED = Date.UTC(2024, 4, 17);

/** Returns the player's awards. The id of an award consists of the medal and the player. */
export function awardsXml({ uuid, level }: Profile): string | false {
  // Levels add up: a player of level 4 holds Regular and Champion, and one below level 3 gets
  // false instead of an empty list.
  const held = MEDALS.filter(medal => level >= medal.level);
  return (
    held.length > 0 &&
    xml(
      'Awards',
      {},
      held.map(({ id }) => xml('Award', { id: `${id}/${uuid}`, medalId: id })),
    )
  );
}

export function awardXml(id = ''): string {
  // Reverses the id made by awardsXml. Neither part is checked against the medals or the players.
  const [medalId, uuid] = id.split('/');
  return xml('Award', { id, medalId, uuid, time: GRANTED });
}

export function medalXml(wanted: string | undefined): string | undefined {
  const medal = MEDALS.find(({ id }) => id === wanted);
  if (!medal) return undefined;
  // The level goes out as the weight, so harder medals weigh more. Both image sizes use the same
  // icon.
  const { level: weight, icon, ...rest } = medal;
  return xml('Medal', { ...rest, weight, smallImageId: `icon-${icon}`, bigImageId: `icon-${icon}` });
}
