// `npm run dev -- [--port 5173]`: serves the client from its source files, and forwards all other requests to
// a practice server. With `--gallery`, serves the gallery.
import { request as forward } from 'node:http';
import { parseArgs } from 'node:util';
import { createServer, mergeConfig, type InlineConfig, type Plugin } from 'vite';
import { startPractice } from '../practice/startPractice';
import { siteConfig } from './siteConfig';

const { values } = parseArgs({
  options: { gallery: { type: 'boolean', default: false }, port: { type: 'string', default: '5173' } },
});
// Compress atlases quickly, so that a saved drawing appears sooner.
process.env['PACKS_IN_HASTE'] = 'true';
const practice = await startPractice();

const behind: Plugin = {
  name: 'practice',
  configureServer: server => () =>
    server.middlewares.use((request, response, next) => {
      const { url = '/', method, headers } = request;
      if (/^\/index\.html(\?|$)/.test(url)) return next();
      const passed = forward(
        { host: '127.0.0.1', port: practice.port, path: url, method, headers },
        answer => {
          answer.pipe(response.writeHead(answer.statusCode ?? 502, answer.headers));
        },
      );
      request.pipe(passed.on('error', next));
    }),
};

const server = await createServer(
  mergeConfig(siteConfig({ gallery: values.gallery }), {
    configFile: false,
    appType: 'mpa',
    plugins: [behind],
    // A separate script loads the client, so Vite can't find its libraries on its own.
    optimizeDeps: { entries: values.gallery ? ['main.ts', 'entries/*.ts'] : ['src/app/main.ts'] },
    server: {
      port: Number(values.port),
      proxy: { '^/game(\\?|$)': { target: practice.url, ws: true } },
      watch: { ignored: ['**/build/**', '**/dist/**'] },
    },
  } satisfies InlineConfig),
);
await server.listen();
server.printUrls();
console.log('  The page waits until all packs are ready. The first time, this takes about a minute.');
if (!values.gallery)
  console.log(`  Log in as "${practice.player.name}" with the password "${practice.player.password}".`);
