// Mountains, painted from their summits. Each is a steep form of flat faces, seen from the south; where forms meet, the front one is seen.
// tools/Artwork/World/Outcrop.cs draws the rock of mines and quarries in the same way: change both.

// Both as in src/Loom.Raylib/Mountains.cs
const int SEEN = 20;            // summits that a cell can show
const int BEFORE = 96;          // they lie up to this many pixels north or west of it
uniform sampler2D summits;      // SEEN texels for each cell of 4 x 4 tiles, one for each summit seen there: place, height, form

float ridge(float across, float line) { return texelFetch(noise, ivec2(vec2(across, line) * 256.0) & 255, 0).x; }

// The share of ground under snow around the foot of a mountain, seen from 9 of 5 x 5 tiles, or from its own tile alone
float snowAround(ivec2 foot, bool isLarge) {
    vec2 snow = vec2(0.0);
    int last = isLarge ? 8 : 0;
    for (int i = 0; i <= last; i++) {
        ivec2 tile = isLarge ? foot + ivec2(i % 3, i / 3) * 2 - 2 : foot;
        snow += snowOf(texelFetch(texture0, clamp(tile, ivec2(0), mapSize - 1), 0));
    }
    return snow.x / max(snow.y, 1.0);
}

// What an art pixel shows of them. x: 0 for none, otherwise 1 + light from 0 to 7, + 8 where snow lies; -1 beside a foot.
// y: how far south the seen point lies, in pixels, so that edges can be found. Place is in art pixels, rough is noise from -0.5 to 0.5
ivec2 mountainAt(vec2 place, vec4 rough) {
    ivec2 cell = clamp(ivec2(place) >> 6, ivec2(0), textureSize(summits, 0) / ivec2(SEEN, 1) - 1);
    place += rough.xy * vec2(4.5, 3.0);
    vec2 inside = place - vec2(cell * 64) + float(BEFORE), seen = vec2(0.0);
    float front = -3.0, light = 0.0;
    vec4 own = vec4(0.0);
    for (int i = 0; i < SEEN; i++) {
        vec4 summit = texelFetch(summits, ivec2(cell.x * SEEN + i, cell.y), 0) * 255.0;
        if (summit.z == 0.0) break;
        float high = summit.z, form = summit.w / 255.0;
        if (high * tilePixels < 60.0) continue;                     // from far away only the large ones are left
        vec2 d = inside - summit.xy;
        // Height of the point that is seen on each of the four faces
        float west = high + d.x / (0.75 + 0.2 * form), east = high - d.x / (0.95 - 0.2 * form);
        float left = (high + 0.5 * d.x - 3.0 * d.y) / 4.0;
        float right = (high - (0.5 + 0.6 * form) * d.x - (3.4 - 0.6 * form) * d.y) / (4.4 - 0.6 * form);
        float h = min(min(west, east), min(left, right));
        if (h <= front || h < -d.y) continue;
        front = h;
        seen = d;
        own = summit;
        light = h == west ? 0.80 : h == left ? 0.70 : h == right ? 0.34 : 0.22;
    }
    if (own.z == 0.0) return ivec2(0);

    // Ribs run down from the summit, lit in the west: light ones end in points below, dark ones begin in points above
    float down = seen.y + own.z, fan = seen.x / (down + 12.0) * 0.16 + own.w / 97.0, part = down / own.z;
    float line = own.w / 61.0 + part * 0.012, rib = ridge(fan, line) - ridge(fan + 0.018, line);
    if (front < (3.0 + rib * 16.0) * min(own.z / 60.0, 1.0)) return ivec2(-1, 0);      // the foot is ragged
    // Each mountain has a snow line, which sinks to its foot as the land around it turns white; high tops are always white. Crags
    // show the snow of their own tile
    ivec2 foot = clamp(cell * 4 + (ivec2(own.xy) - BEFORE >> 4), ivec2(0), mapSize - 1);
    float snow = snowAround(foot, own.z > 40.0);
    float snowLine = mix(own.z > 40.0 ? 0.68 : 1.2, -0.3, snow);
    bool isWhite = front / own.z + rough.z * 0.2 + rib * 0.7 > snowLine;
    // Snow covers most ribs and softens the rest
    if (isWhite) light += rib > 0.2 * part ? 0.13 : rib < 0.2 * min(part, 1.0) - 0.26 + rough.z * 0.1 ? -0.2 : 0.0;
    else light += rib > 0.13 * part - 0.02 ? 0.2 : rib < 0.09 * min(part, 1.0) - 0.15 ? -0.22 : 0.0;
    return ivec2(1 + int(clamp(light, 0.0, 0.999) * 8.0) + (isWhite ? 8 : 0), int(place.y + front) & 255);
}

const vec3 BARE[8] = vec3[](ROCK_DARK, mix(ROCK_DARK, ROCK, 0.4), mix(ROCK_DARK, ROCK, 0.7), ROCK, mix(ROCK, ROCK_LIGHT, 0.5), ROCK_LIGHT,
    ROCK_PALE, ROCK_PALE);
const vec3 SNOWY[8] = vec3[](ROCK, ROCK_LIGHT, mix(ROCK_PALE, SNOW_BLUE, 0.5), SNOW_BLUE, SNOW_SHADE, mix(SNOW_SHADE, WHITE, 0.6),
    WHITE, WHITE);

int lightOf(int mountain) { return (mountain - 1) & 7; }
vec3 colorOf(int mountain, bool isSnowy) { return isSnowy || mountain > 8 ? SNOWY[lightOf(mountain)] : BARE[lightOf(mountain)]; }
