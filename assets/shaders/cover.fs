// Colours over single tiles, with borders as ragged as the ground's own
in vec2 fragTexCoord;
in vec4 fragColor;              // red and green: the chunk of 16 x 16 tiles that is drawn
out vec4 finalColor;

uniform sampler2D texture0;     // the colours, one texel a tile
uniform sampler2D noise;        // noise.png
uniform vec4 view;              // screen pixels from the north-west corner of the world, screen pixels a tile, screen pixels an art pixel
uniform float screenHeight;

void main() {
    vec2 screen = vec2(gl_FragCoord.x, screenHeight - gl_FragCoord.y);
    ivec2 p = ivec2(floor((screen + view.xy) / view.w));
    float tilePixels = view.z / view.w;
    vec4 slow = texelFetch(noise, p & 255, 0), rough = texelFetch(noise, (p & 255) + ivec2(256, 0), 0);
    vec2 bend = (slow.xy - 0.5) * 12.0 + (rough.xy - 0.5) * 6.0;
    ivec2 tile = ivec2(floor((vec2(p) + 0.5 + bend * min(1.0, tilePixels / 16.0)) / tilePixels));
    if (tile / 16 != ivec2(fragColor.rg * 255.0 + 0.5)) discard;
    vec4 color = texelFetch(texture0, clamp(tile, ivec2(0), textureSize(texture0, 0) - 1), 0);
    if (color.a == 0.0) discard;
    // Three strengths instead of a smooth blend
    float strength = color.a * (0.8 + 0.2 * step(0.42, rough.z) + 0.15 * step(0.62, slow.w));
    finalColor = vec4(color.rgb, min(strength, 1.0));
}
