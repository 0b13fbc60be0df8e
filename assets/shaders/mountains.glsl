// Mountains, painted from their summits. Each is a steep form of flat faces, seen from the south; where forms meet, the front one is seen.
// tools/Artwork/World/Outcrop.cs draws the rock of mines and quarries in the same way: change both.
// src/Loom.Raylib/Ground/Mountains.cs writes CELL_PIXELS, SEEN and BEFORE before this file.

uniform sampler2D summits;      // SEEN texels for each cell of the map, for its summits: place, height + 128 on a small rock, form

const vec3 BARE[8] = vec3[](ROCK_DARK, mix(ROCK_DARK, ROCK, 0.4), mix(ROCK_DARK, ROCK, 0.7), ROCK, mix(ROCK, ROCK_LIGHT, 0.5),
    ROCK_LIGHT, ROCK_PALE, ROCK_PALE);
const vec3 SNOWY[8] = vec3[](mix(SNOW_BLUE, WATER_OCEAN, 0.3), mix(SNOW_BLUE, WATER_OCEAN, 0.15), SNOW_BLUE,
    mix(SNOW_BLUE, SNOW_SHADE, 0.5), SNOW_SHADE, mix(SNOW_SHADE, WHITE, 0.7), WHITE, WHITE);
const vec3 SNOWY_EDGE = mix(SNOW_BLUE, WATER_OCEAN, 0.7);

// The point of a mountain that is seen at a pixel. All in art pixels; light is from 0 to 1
struct Point { vec4 summit; vec2 away; float high, light; bool isOnSmallRock; };

// The front one of all mountains that a cell shows at a place; its summit has no height if there is none
Point frontAt(ivec2 cell, vec2 place) {
    vec2 inside = place - vec2(cell * CELL_PIXELS) + float(BEFORE);
    Point front = Point(vec4(0.0), vec2(0.0), -3.0, 0.0, false);
    for (int i = 0; i < SEEN; i++) {
        vec4 summit = texelFetch(summits, ivec2(cell.x * SEEN + i, cell.y), 0) * 255.0;
        if (summit.z == 0.0) break;
        bool isOnSmallRock = summit.z > 127.5;
        if (isOnSmallRock) summit.z -= 128.0;
        float high = summit.z, form = summit.w / 255.0;
        if (high * tilePixels < 60.0) continue;                     // small ones are left out in the far view
        vec2 d = inside - summit.xy;
        // Height of the point that is seen on each of the four faces
        float west = high + d.x / (0.75 + 0.2 * form), east = high - d.x / (0.95 - 0.2 * form);
        float left = (high + 0.5 * d.x - 3.0 * d.y) / 4.0;
        float right = (high - (0.5 + 0.6 * form) * d.x - (3.4 - 0.6 * form) * d.y) / (4.4 - 0.6 * form);
        float h = min(min(west, east), min(left, right));
        if (h > front.high && h >= -d.y)
            front = Point(summit, d, h, h == west ? 0.80 : h == left ? 0.70 : h == right ? 0.34 : 0.22, isOnSmallRock);
    }
    return front;
}

float ridge(float across, float line) { return texelFetch(noise, ivec2(vec2(across, line) * 256.0) & 255, 0).x; }

bool isSnowy(vec2 place) {
    return whole(texelFetch(texture0, clamp(ivec2(place) / 16, ivec2(0), mapSize - 1), 0).r) == KIND_SNOW_ON_ROCK;
}

// How far below the tip of a mountain the first snowy tile begins, which may lie a little aside; -100 if there is none in the upper part.
// Farther down it would make too many bare tiles white
float firstSnow(vec2 tip, float high) {
    for (float edge = 16.0 - mod(tip.y, 16.0); edge < 0.65 * high; edge += 16.0)
        if (isSnowy(tip + vec2(-6.0, edge + 8.0)) || isSnowy(tip + vec2(6.0, edge + 8.0))) return edge;
    return -100.0;
}

// What an art pixel shows of the mountains.
// x: 0 for none, otherwise 1 + light from 0 to 7, + 8 where snow lies; -1 beside a foot.
// y: how far south the seen point lies, in pixels, so that edges can be found.
// Place is in art pixels, rough is noise from -0.5 to 0.5, snow is the share of snow on the ground at this place
ivec2 mountainAt(vec2 place, vec4 rough, float snow) {
    place += rough.xy * vec2(4.5, 3.0);
    Point point = frontAt(clamp(ivec2(place) / CELL_PIXELS, ivec2(0), textureSize(summits, 0) / ivec2(SEEN, 1) - 1), place);
    float high = point.summit.z, form = point.summit.w;
    if (high == 0.0) return ivec2(0);

    // Ribs run down from the summit. Their west sides are light and get narrower downwards, their east sides are dark and get wider
    float down = point.away.y + high, part = down / high, fan = point.away.x / (down + 12.0) * 0.16 + form / 97.0;
    float line = form / 61.0 + part * 0.012, crest = ridge(fan, line), rib = crest - ridge(fan + 0.018, line);
    if (point.high < (3.0 + rib * 16.0) * min(high / 60.0, 1.0)) return ivec2(-1, 0);      // the foot is ragged
    // The tip of a mountain may lie over bare tiles although snow lies below it. On a small rock it is then white from the first snowy tile
    // upwards. On larger rocks it is white only if two snowy tiles lie below it, and the tile north of it is bare
    vec2 tip = place - vec2(point.away.x, down) + 0.5;
    if (point.isOnSmallRock) snow = min(snow + clamp(0.5 + (firstSnow(tip, high) - down) / 16.0, 0.0, 1.0), 1.0);
    else if (down < 30.0 && isSnowy(tip + vec2(0.0, 20.0)) && isSnowy(tip + vec2(0.0, 34.0)) && !isSnowy(tip - vec2(0.0, 12.0)))
        snow = max(snow, 1.0 - down / 40.0);
    // Snow lies where its tiles are. Its border follows the ribs, but hardly ever into the middle of a tile. High tips are white
    float change = 5.0 * (crest - 0.5) + 8.0 * rib + 2.0 * rough.z + 2.0 * (point.high / high - 0.4);
    bool isWhite = snow + snow * (1.0 - snow) * change > 0.5 || point.high > 72.0 + rib * 30.0;
    float light = point.light;
    // Snow covers most ribs and softens the rest
    if (isWhite) light += rib > 0.2 * part ? 0.18 : rib < 0.2 * min(part, 1.0) - 0.26 + rough.z * 0.1 ? -0.1 : 0.05;
    else light += rib > 0.13 * part - 0.02 ? 0.2 : rib < 0.09 * min(part, 1.0) - 0.15 ? -0.22 : 0.0;
    return ivec2(1 + int(clamp(light, 0.0, 0.999) * 8.0) + (isWhite ? 8 : 0), int(place.y + point.high) & 255);
}

int lightOf(int mountain) { return (mountain - 1) & 7; }
vec3 colorOf(int mountain, bool isSnowy) { return isSnowy ? SNOWY[lightOf(mountain)] : BARE[lightOf(mountain)]; }
