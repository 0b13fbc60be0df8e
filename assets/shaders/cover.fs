// Colours that lie over single tiles: burnt soil, glow, blink. Their borders are as ragged as the ground's own, and what is stronger on one
// tile than on the next changes in a few uneven steps.
in vec2 fragTexCoord;
in vec4 fragColor;
out vec4 finalColor;

uniform sampler2D texture0;     // the colours, one texel a tile
uniform sampler2D noise;        // noise.png
uniform vec4 view;              // screen pixels from the north-west corner of the world, screen pixels a tile, screen pixels an art pixel
uniform float screenHeight;

const float STEPS = 5.0, MOST = 0.8;      // the ground always shines through

void main() {
    vec2 screen = vec2(gl_FragCoord.x, screenHeight - gl_FragCoord.y);
    ivec2 p = ivec2(floor((screen + view.xy) / view.w));
    float tilePixels = view.z / view.w;
    vec4 slow = texelFetch(noise, p & 255, 0), rough = texelFetch(noise, (p & 255) + ivec2(256, 0), 0);
    vec2 bend = (slow.xy - 0.5) * 14.0 + (rough.xy - 0.5) * 8.0;
    vec2 q = (vec2(p) + 0.5 + bend * min(1.0, tilePixels / 16.0)) / tilePixels - 0.5, f = fract(q);

    ivec2 corner = ivec2(floor(q)), last = textureSize(texture0, 0) - 1;
    vec3 color = vec3(0.0);
    float share = 0.0, strength = 0.0, most = 0.0;
    for (int i = 0; i < 4; i++) {
        ivec2 side = ivec2(i & 1, i >> 1);
        vec4 tile = texelFetch(texture0, clamp(corner + side, ivec2(0), last), 0);
        vec2 near = mix(1.0 - f, f, vec2(side));
        float weight = near.x * near.y;
        if (tile.a > 0.0) share += weight;
        strength += weight * tile.a;
        if (weight * tile.a > most) { most = weight * tile.a; color = tile.rgb; }
    }
    float inside = share + (rough.x - 0.5) * 0.5 + (rough.z - 0.5) * 0.2;
    if (share == 0.0 || inside < 0.38) discard;
    strength = floor(strength / share * STEPS + 0.25 + rough.y * 0.9) / STEPS;
    finalColor = vec4(color, min(MOST, strength) * (inside < 0.5 ? 0.5 : 1.0));
}
