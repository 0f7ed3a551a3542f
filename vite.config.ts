import { defineConfig } from 'vite';
import { siteConfig } from './tools/siteConfig.ts';

/** `vite build` builds the client. With `--mode gallery`, it builds the gallery. */
export default defineConfig(({ mode }) => siteConfig({ gallery: mode === 'gallery' }));
