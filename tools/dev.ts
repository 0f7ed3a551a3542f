// `npm run dev -- [--port 5173]`: serves the client from its sources, with a practice server behind it that answers
// whatever is no file. `--gallery` serves the gallery instead.
import { request as forward } from 'node:http';
import { parseArgs } from 'node:util';
import { createServer, mergeConfig, type InlineConfig, type Plugin } from 'vite';
import { startPractice } from '../practice/startPractice';
import { siteConfig } from './siteConfig';

const { values } = parseArgs({
  options: { gallery: { type: 'boolean', default: false }, port: { type: 'string', default: '5173' } },
});
// Most of the wait after a saved drawing would go into compressing its atlas.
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
    // The page loads the client by a script of its own, which the search for libraries doesn't follow.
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
console.log('  The page waits for its packs; in a fresh tree they take a minute or so to make.');
if (!values.gallery)
  console.log(`  Log in as "${practice.player.name}" with the password "${practice.player.password}".`);
