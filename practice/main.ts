/*
 * Starts the practice server from the command line and prints what is needed to log in. The
 * options are parsed while the module loads, so an unknown one stops the program before `main`
 * runs. `main` then collects features and build settings, starts the server, and welcomes each
 * account before it prints the login data. If a step fails, the handler at the end reports it and
 * sets the exit code.
 */
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { FEATURES } from './features';
import { welcome } from './promotions/bonuses';
import { SECOND_FACTOR } from './rest/client';
import { STEP_PLAYERS, startPractice } from './startPractice';

const HELP = `Starts the practice server with the built client.

  --port <number>   the port (8080)
  --host <address>  0.0.0.0 opens it to the whole network; by default, only this computer can connect
  --seed <text>     the same seed gives the same cards and house players
  --fast            house players act without a pause
  --groups          players choose a group of similar tables, for seats and waiting lists
  --limits          players set session limits before they take a seat`;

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
  // A missing client is just a warning; the server starts anyway.
  if (!existsSync(clientFolder)) console.warn('The client is not built yet. Run "npm run build".');
  const orvaneFeatures = [
    ...FEATURES.orvaneFeatures,
    ...(values.groups ? ['CLIENT_TABLE_GROUP_VIEW'] : []),
    ...(values.limits ? ['PLAYERLIMIT_LIMITS_ON_POKER_SESSIONS'] : []),
  ];
  // The path is relative to this module, so the command works from any folder. If the file is
  // missing, `main` fails before the server starts.
  const settings = readFileSync(new URL('../src/container/build.json', import.meta.url), 'utf8');
  // Host and seed are left out if they were not given, so `startPractice` decides about them. An
  // empty text still counts as given.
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

  As in the phone app: ${url}www/main.html

  Seed ${world.seed}. Log in with the same password as ${Object.keys(STEP_PLAYERS).join(', ')}
  to see the possible steps of a login. The code is ${SECOND_FACTOR}.
`);
}

// A busy port gets a short hint, other errors are printed whole. Setting `exitCode` instead of
// calling `process.exit` lets pending output finish.
main().catch((error: NodeJS.ErrnoException) => {
  const busy = error.code === 'EADDRINUSE';
  console.error(busy ? `Port ${values.port} is in use. Choose another one with --port.` : error);
  process.exitCode = 1;
});
