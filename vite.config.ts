import { defineConfig } from 'vite';
import { packsPlugin } from './tools/packsPlugin.ts';
import { pagePlugin } from './tools/pagePlugin.ts';

/** `vite build` makes the client; `--mode gallery` makes the developers' page instead. */
export default defineConfig(({ mode }) => {
  const gallery = mode === 'gallery';
  return {
    base: './',
    root: gallery ? 'gallery' : '.',
    publicDir: false,
    plugins: [packsPlugin(), !gallery && pagePlugin()],
    build: {
      outDir: gallery ? '../dist/gallery' : 'dist/client',
      emptyOutDir: true,
      target: 'es2022',
      chunkSizeWarningLimit: 4000,
      // Styles and layouts look classes up by their names.
      rolldownOptions: {
        ...(!gallery && { input: 'src/app/main.ts' }),
        output: { keepNames: true },
      },
    },
  };
});
