/*
 * Types for the functions in config.mjs, so that TypeScript tests can call them.
 */
import type { INode } from '../../src/core/xml/INode';

export function readConfig(files: readonly string[]): INode;
export function filesById(folder: string, extension: string): Record<string, string[]>;
export function readLocale(files: readonly string[]): Record<string, string>;
