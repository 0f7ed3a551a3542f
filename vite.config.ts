import { defineConfig } from 'vite';
import { siteConfig } from './tools/siteConfig.ts';

/** `vite build` makes the client; `--mode gallery` makes the developers' page instead. */
export default defineConfig(({ mode }) => siteConfig({ gallery: mode === 'gallery' }));
