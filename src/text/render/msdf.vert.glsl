in vec2 aPosition;
in vec2 aUV;

out vec2 vTextureCoord;
out float vScale;

uniform mat3 uProjectionMatrix;
uniform mat3 uWorldTransformMatrix;
uniform mat3 uTransformMatrix;

void main() {
  mat3 world = uWorldTransformMatrix * uTransformMatrix;
  gl_Position = vec4((uProjectionMatrix * world * vec3(aPosition, 1.0)).xy, 0.0, 1.0);
  vTextureCoord = aUV;
  vScale = world[0][0];
}
