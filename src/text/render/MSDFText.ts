/*
 * Builds a mesh with one textured quad for each laid-out character and lets a shader turn the
 * distance values of the font page into fill, stroke and shadow. The constructor and the text
 * setter both run updateText, which lays out the text, refills the geometry, binds the font page
 * and ends with updateUniforms. The font must be in the Pixi cache before that, or updateText
 * throws. Each mesh creates its own geometry and shader and destroys them itself.
 */
import {
  BitmapFont,
  Cache,
  GlProgram,
  Mesh,
  MeshGeometry,
  Rectangle,
  Shader,
  Texture,
  UniformGroup,
  type DestroyOptions,
} from 'pixi.js';
import { Point } from '../../core/geometry/Point';
import fragment from './msdf.frag.glsl?raw';
import { layoutMsdf, type MsdfLayoutOptions } from './msdfLayout';
import vertex from './msdf.vert.glsl?raw';

export interface MSDFTextOptions extends Partial<MsdfLayoutOptions> {
  readonly fontFace: string;
  readonly fontSize: number;
  readonly fillColor?: number;
  /** Thickness of the letters. 0.5 is the normal weight of the font. */
  readonly weight?: number;
  /** Has no effect: lines always start on the left. */
  readonly align?: string;
  readonly strokeColor?: number;
  readonly strokeThickness?: number;
  readonly dropShadow?: boolean;
  readonly dropShadowColor?: number;
  readonly dropShadowAlpha?: number;
  readonly dropShadowBlur?: number;
  /** As a part of the font's page size. */
  readonly dropShadowOffset?: { readonly x: number; readonly y: number };
  /** Range of the font's distance values, in pixels. */
  readonly pxrange?: number;
  /** If true, uses texts unchanged. Otherwise the written-out codes "\n" and "\r" become line breaks. */
  readonly noCheck?: boolean;
}

/**
 * These values are copied shallowly into each text, so texts without their own dropShadowOffset
 * share this one Point. Changing it in place would affect them all.
 */
const DEFAULTS: Required<Omit<MSDFTextOptions, 'fontFace' | 'fontSize'>> = {
  fillColor: 0xff0000,
  weight: 0.5,
  align: 'left',
  strokeColor: 0,
  strokeThickness: 0,
  dropShadow: false,
  dropShadowColor: 0,
  dropShadowAlpha: 0.5,
  dropShadowBlur: 0,
  dropShadowOffset: new Point(2, 2),
  pxrange: 3,
  noCheck: false,
  kerning: true,
  baselineOffset: 0,
  letterSpacing: 0,
  lineSpacing: 0,
  maxWidth: 0,
};

/**
 * Splits a 0xRRGGBB number into parts from 0 to 1 for the shader: 0xff8000 becomes 1, 128 / 255
 * (about 0.5) and 0.
 */
const rgb = (color: number): Float32Array =>
  Float32Array.of(((color >> 16) & 255) / 255, ((color >> 8) & 255) / 255, (color & 255) / 255);

/** Returns an installed font, or undefined. */
export function getMsdfFont(fontFace: string): BitmapFont | undefined {
  const key = `${fontFace}-bitmap`;
  // Asks with `has` first, because Pixi logs a warning when `get` finds nothing.
  return Cache.has(key) ? Cache.get<BitmapFont>(key) : undefined;
}

/** Text in a signed distance field font. It is drawn in one step and is sharp at any size. */
export class MSDFText extends Mesh<MeshGeometry, Shader> {
  /**
   * Feeds both the layout and the shader. After changing an option in place, call updateText if it
   * affects the layout, or updateUniforms if it affects only colours, weight, stroke or shadow.
   */
  readonly fontData: Required<MSDFTextOptions>;
  textWidth = 0;
  textHeight = 0;
  private _text: string;
  private readonly _uniforms: UniformGroup;

  constructor(text: string, options: MSDFTextOptions) {
    // Kept in a local variable first, because `this` can't be used before `super`. The names and
    // types must match the uniforms in the GLSL sources, and updateUniforms writes to the same
    // keys.
    const uniforms = new UniformGroup({
      u_color: { value: new Float32Array(3), type: 'vec3<f32>' },
      u_fontSize: { value: 0, type: 'f32' },
      u_weight: { value: 0, type: 'f32' },
      u_pxrange: { value: 0, type: 'f32' },
      strokeWeight: { value: 0, type: 'f32' },
      strokeColor: { value: new Float32Array(3), type: 'vec3<f32>' },
      shadowOffset: { value: new Float32Array(2), type: 'vec2<f32>' },
      shadowColor: { value: new Float32Array(3), type: 'vec3<f32>' },
      /** 0 means no shadow. */
      shadowAlpha: { value: 0, type: 'f32' },
      shadowSmoothing: { value: 0, type: 'f32' },
    });
    super({
      geometry: new MeshGeometry({
        positions: new Float32Array(),
        uvs: new Float32Array(),
        indices: new Uint32Array(),
      }),
      shader: new Shader({
        glProgram: GlProgram.from({ vertex, fragment, name: 'MSDFShader' }),
        resources: { uSampler: Texture.EMPTY.source, msdfUniforms: uniforms },
      }),
    });
    this._uniforms = uniforms;
    this.fontData = { ...DEFAULTS, ...options };
    this._text = text;
    this.updateText();
  }

  get text(): string {
    return this._text;
  }

  set text(value: string) {
    // Each written-out code becomes its own line break, so a written-out "\r\n" gives two.
    this._text = this.fontData.noCheck ? value : value.replace(/\\[nr]/g, '\n');
    this.updateText();
  }

  get maxWidth(): number {
    return this.fontData.maxWidth;
  }

  get textMetric(): Rectangle {
    return new Rectangle(0, 0, this.textWidth, this.textHeight);
  }

  /** Updates the layout of the text. */
  updateText(): void {
    const { fontFace } = this.fontData;
    const font = getMsdfFont(fontFace);
    if (!font) throw new Error(`Invalid fontFace: ${fontFace}`);
    // The shader has one sampler, so the glyphs must be on the first page of the font.
    const page = font.pages[0]!.texture.source;
    const layout = layoutMsdf(this._text, font, this.fontData);
    this.textWidth = layout.width;
    this.textHeight = layout.height;

    const { geometry, shader } = this;
    // A quad has four corners with x and y, so eight numbers. Three characters give 24 positions
    // and 18 indexes.
    const count = layout.positions.length / 8;
    geometry.positions = new Float32Array(layout.positions);
    // Turns page pixels into texture coordinates. Even entries are x and are divided by the width,
    // odd ones are y and are divided by the height: x 128 on a page 512 wide becomes 0.25.
    geometry.uvs = Float32Array.from(
      layout.pagePositions,
      (value, i) => value / (i % 2 ? page.height : page.width),
    );
    // The indexes depend only on the number of quads, so a new text of the same length keeps them.
    if (geometry.indices.length !== count * 6) geometry.indices = quadIndices(count);
    shader!.resources.uSampler = page;
    this.updateUniforms();
  }

  updateUniforms(): void {
    const { fontData, _uniforms } = this;
    // A heavier weight lowers the threshold: 0.6 gives 0.4. A stroke lowers it further, so a
    // thickness of 0.1 then gives a strokeWeight of 0.3.
    const edge = 1 - fontData.weight;
    // The font size includes the current scale, so run this method again after changing the scale
    // of the mesh.
    Object.assign(_uniforms.uniforms, {
      u_color: rgb(fontData.fillColor),
      u_fontSize: fontData.fontSize * this.scale.x,
      u_weight: edge,
      u_pxrange: fontData.pxrange,
      strokeWeight: fontData.strokeThickness ? edge - fontData.strokeThickness : 0,
      strokeColor: rgb(fontData.strokeColor),
      shadowOffset: Float32Array.of(fontData.dropShadowOffset.x, fontData.dropShadowOffset.y),
      shadowColor: rgb(fontData.dropShadowColor),
      shadowAlpha: fontData.dropShadow ? fontData.dropShadowAlpha : 0,
      shadowSmoothing: fontData.dropShadowBlur,
    });
    _uniforms.update();
  }

  override destroy(options?: DestroyOptions): void {
    // Read before `super.destroy`, which clears these references on the mesh. The buffers go with
    // the geometry, but the shader program stays because Pixi caches it for other texts. The font
    // page isn't destroyed here either, as it belongs to the font.
    const { geometry, shader } = this;
    super.destroy(options);
    geometry.destroy(true);
    shader?.destroy();
  }
}

/** Returns the indexes of two triangles for each character. */
function quadIndices(count: number): Uint32Array {
  const indices = new Uint32Array(count * 6);
  // `i` moves by six indexes and `j` by four corners. The second quad therefore gets 4, 5, 6 and
  // 4, 6, 7, which relies on layoutMsdf listing the corners in order around the quad.
  for (let i = 0, j = 0; i < indices.length; i += 6, j += 4) {
    indices.set([j, j + 1, j + 2, j, j + 2, j + 3], i);
  }
  return indices;
}
