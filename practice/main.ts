import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { FEATURES } from './features';
import { welcome } from './promotions/bonuses';
import { SECOND_FACTOR } from './rest/client';
import { STEP_PLAYERS, startPractice } from './startPractice';

const HELP = `Starts the practice server with the built client.

  --port <number>   where to listen (8080)
  --host <address>  0.0.0.0 for the whole network; without it, for this machine only, under its own names
  --seed <text>     repeats the cards and the house players of another start
  --fast            the house players don't think
  --groups          seats and waiting lists go by groups of like tables
  --limits          players set limits for a session before they sit down`;

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '8080' },
    host: { type: 'string' },
    seed: { type: 'string' },
    fast: { type: 'boolean', default: false },
    groups: { type: 'boolean', default: false },
    limits: { type: 'boolean', default: false },
    help: { type: 'boolean', default: false },
  },
});

async function main(): Promise<void> {
  if (values.help) return console.log(HELP);
  const clientFolder = fileURLToPath(new URL('../dist/client', import.meta.url));
  if (!existsSync(clientFolder)) console.warn('The client is not built yet: "npm run build" does it.');
  const orvaneFeatures = [
    ...FEATURES.orvaneFeatures,
    ...(values.groups ? ['CLIENT_TABLE_GROUP_VIEW'] : []),
    ...(values.limits ? ['PLAYERLIMIT_LIMITS_ON_POKER_SESSIONS'] : []),
  ];
  const settings = readFileSync(new URL('../src/container/build.json', import.meta.url), 'utf8');
  const { url, player, world } = await startPractice({
    port: Number(values.port),
    instant: values.fast,
    clientFolder,
    containerFolder: fileURLToPath(new URL('../dist/container/www', import.meta.url)),
    frameSites: (JSON.parse(settings) as { frameSites: string[] }).frameSites,
    features: { orvaneFeatures },
    ...(values.host !== undefined && { host: values.host }),
    ...(values.seed !== undefined && { seed: values.seed }),
  });
  for (const account of world.accounts.all) welcome(world, account);
  console.log(`
  Open      ${url}
  Name      ${player.name}
  Password  ${player.password}

  As inside a phone's container: ${url}www/main.html

  Seed ${world.seed}. The same password with the names ${Object.keys(STEP_PLAYERS).join(', ')}
  shows the steps that a log-in may ask for; the code is ${SECOND_FACTOR}.
`);
}

main().catch((error: NodeJS.ErrnoException) => {
  const busy = error.code === 'EADDRINUSE';
  console.error(busy ? `Port ${values.port} is taken: try another one with --port.` : error);
  process.exitCode = 1;
});
