// What lies over the ground for a while: soot with embers in it, a bright line where fire eats on, wet ground under rain, and the light
// on ground that has changed. Flat steps with ragged borders, like the ground itself. Each tile has one texel: soot, fire, rain, light.

uniform vec4 view;              // screen pixels from the north-west corner of the world, per tile, and per art pixel
uniform float screenHeight;

const vec3 CHAR = mix(INK, EARTH_DARK, 0.45), ASH = mix(DUSK, EARTH_DARK, 0.6);

vec4 painted = vec4(0.0);
void lay(vec3 color, float share) {
    float under = painted.a * (1.0 - share), all = share + under;
    painted = vec4((color * share + painted.rgb * under) / max(all, 0.001), all);
}

void main() {
    vec2 screen = vec2(gl_FragCoord.x, screenHeight - gl_FragCoord.y);
    ivec2 p = ivec2(floor((screen + view.xy) / view.w));
    float tilePixels = view.z / view.w, near = min(1.0, tilePixels / 16.0);
    vec4 slow = texelFetch(noise, p & 255, 0), rough = texelFetch(noise, (p & 255) + ivec2(256, 0), 0);
    vec2 bend = (slow.xy - 0.5) * 14.0 + (rough.xy - 0.5) * 8.0;
    vec2 q = (vec2(p) + 0.5 + bend * near) / tilePixels - 0.5, f = fract(q);

    ivec2 corner = ivec2(floor(q)), last = textureSize(texture0, 0) - 1;
    vec4 trace = vec4(0.0);
    float burnt = 0.0;              // how much of the land around is black, or will be in a moment
    for (int i = 0; i < 4; i++) {
        ivec2 side = ivec2(i & 1, i >> 1);
        vec4 tile = texelFetch(texture0, clamp(corner + side, ivec2(0), last), 0);
        vec2 w = mix(1.0 - f, f, vec2(side));
        trace += w.x * w.y * tile;
        burnt += w.x * w.y * max(min(1.0, tile.r * 1.6), min(1.0, tile.g * 8.0));
    }
    float soot = trace.r, fire = trace.g;

    if (trace.b + (rough.x - 0.5) * 0.5 > 0.3) lay(mix(LEAF_NIGHT, WATER_ABYSS, 0.4), 0.24);

    // Soot in flat steps, black where it is fresh
    float edge = burnt + (rough.x - 0.5) * 0.34 + (rough.z - 0.5) * 0.14 - 0.45;
    if (edge > 0.0) {
        float dark = max(soot, min(1.0, fire * 1.4)) + (slow.w - 0.5) * 0.24;
        if (dark > 0.60) lay(slow.z + rough.y > 1.26 ? ASH : CHAR, 0.88);
        else if (dark > 0.42) lay(CHAR, 0.72);
        else if (dark > 0.26) lay(CHAR, 0.50);
        else if (dark > 0.10) lay(CHAR, 0.26);
    }
    if (fire > 0.06) {
        // Embers glow and fade in veins that wander slowly
        if (edge > 0.0) {
            vec4 drift = texelFetch(noise, (p + ivec2(time * 2.0, -time * 3.0)) & 255, 0);
            float vein = 1.0 - abs(slow.x - 0.5) * 9.0 - abs(rough.y - 0.5) * 2.0, heat = vein * 0.5 + drift.y + fire * 0.55;
            if (heat > 1.32) lay(YELLOW, 1.0);
            else if (heat > 1.2) lay(ORANGE, 1.0);
            else if (heat > 1.08) lay(RED, 0.9);
            else if (heat > 0.96) lay(EMBER, 0.8);
        }
        // The bright line where fire reaches ground that is not burnt yet, and its light on that ground
        float front = near < 1.0 ? edge * 0.7 : edge, flicker = 0.02 * sin(time * 9.0 + slow.y * 40.0);
        if (front > -0.22 && front < 0.26 && fire > 0.1) {
            if (front < -0.10) lay(ORANGE, 0.16);
            else if (front < 0.0) lay(ORANGE, 0.38);
            else if (front < 0.05 + flicker) lay(WHITE, 1.0);
            else if (front < 0.10 + flicker) lay(YELLOW, 1.0);
            else if (front < 0.16 + flicker) lay(ORANGE, 1.0);
            else if (front < 0.22) lay(RED, 1.0);
        }
    }

    // Changed ground lights up and fades in flat steps, so that a moving brush draws a wave behind it. Not where it rains or burns, since
    // the light would look like fog or dust there
    float light = trace.a - trace.b * 2.0;
    if (light > 0.03 && edge <= 0.0) lay(mix(SAND_LIGHT, WHITE, 0.5), 0.09 * ceil(light * 4.0));
    if (painted.a == 0.0) discard;
    finalColor = painted;
}
