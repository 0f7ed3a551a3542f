import { defineConfig } from 'vite';
import { packsPlugin } from './tools/packsPlugin';

/** `vite build` makes the client; `--mode gallery` makes the developers' page instead. */
export default defineConfig(({ mode }) => {
  const gallery = mode === 'gallery';
  return {
    base: './',
    root: gallery ? 'gallery' : '.',
    publicDir: false,
    plugins: [packsPlugin()],
    build: {
      outDir: gallery ? '../dist/gallery' : 'dist/client',
      emptyOutDir: true,
      target: 'es2022',
      chunkSizeWarningLimit: 4000,
      // Styles and layouts look classes up by their names.
      rolldownOptions: { output: { keepNames: true } },
    },
  };
});
