in vec2 vTextureCoord;
in float vScale;

out vec4 finalColor;

uniform sampler2D uSampler;
// Tint and alpha of the text, premultiplied.
uniform vec4 uColor;
uniform vec4 uWorldColorAlpha;

uniform vec3 u_color;
uniform float u_fontSize;
uniform float u_weight;
uniform float u_pxrange;
uniform float strokeWeight;
uniform vec3 strokeColor;
uniform vec2 shadowOffset;
uniform vec3 shadowColor;
uniform float shadowAlpha;
uniform float shadowSmoothing;

float distanceAt(vec2 place) {
  vec3 texel = texture(uSampler, place).rgb;
  return max(min(texel.r, texel.g), min(max(texel.r, texel.g), texel.b));
}

void main() {
  float smoothing = clamp(2.0 * u_pxrange / u_fontSize, 0.0, 0.5);
  float dist = distanceAt(vTextureCoord);
  float fill = smoothstep(u_weight - smoothing, u_weight + smoothing, dist);
  vec4 text;
  if (strokeWeight > 0.0) {
    float alpha = smoothstep(strokeWeight - smoothing, strokeWeight + smoothing, dist);
    text = vec4(mix(strokeColor, u_color, fill) * alpha, alpha);
  } else {
    // The larger the text is shown, the sharper its edge.
    if (vScale > 0.5) fill = smoothstep(0.0, 1.0, fill);
    if (vScale > 0.75) fill = smoothstep(0.0, 1.0, fill);
    if (vScale > 1.0) fill = smoothstep(0.0, 1.0, fill);
    text = vec4(u_color * fill, fill);
  }

  if (shadowAlpha > 0.0) {
    float shadow = smoothstep(0.5 - shadowSmoothing, 0.5 + shadowSmoothing, distanceAt(vTextureCoord - shadowOffset));
    text += vec4(shadowColor, 1.0) * shadowAlpha * shadow * (1.0 - text.a);
  }
  finalColor = text * uColor * uWorldColorAlpha;
}
