// Plants of the far view. Each stands on its own tile, where the near view shows it, and can reach into the tiles around.

uniform sampler2D map;          // one texel a tile
uniform sampler2D far;          // far.png: below its 8 x 4 textures lie the plants, a column for each

const ivec2 PLANTS = ivec2(0, 512);
const int CELL = 16;            // of a plant in far.png

// The first of the 2 x 2 tiles whose plants reach a pixel: they are less than two tiles wide and high
ivec2 firstTile(ivec2 p) { return ivec2(ceil((vec2(p) + 0.5) / tilePixels - vec2(1.5, 0.85))); }

int plantOn(ivec2 tile) {
    return tile == clamp(tile, ivec2(0), mapSize - 1) ? whole(texelFetch(map, tile, 0).g) >> 4 & 7 : 0;
}

// One bit for each of the four tiles that has a plant
int plantsAt(ivec2 p) {
    ivec2 tile = firstTile(p);
    return min(plantOn(tile), 1) + 2 * min(plantOn(tile + ivec2(1, 0)), 1) + 4 * min(plantOn(tile + ivec2(0, 1)), 1)
        + 8 * min(plantOn(tile + 1), 1);
}

// Draws the plants over the ground, those in the south last
vec3 withPlants(vec3 c, ivec2 p, int which) {
    int size = tilePixels >= 8.0 ? 0 : tilePixels >= 5.5 ? 1 : 2;
    ivec2 first = firstTile(p);
    // From the lowest bit on: 1 and 2 are the northern tiles, 4 and 8 the southern ones; 2 and 8 lie in the east
    for (int lowest; which != 0; which -= lowest) {
        lowest = which & -which;
        ivec2 tile = first + ivec2((lowest & 10) != 0, lowest > 2);
        vec4 own = texelFetch(map, tile, 0);
        vec2 aside = vec2((tile * ivec2(13, 7) + tile.yx * ivec2(3, 11)) % 5 - 2) * 0.06;       // woods are no chessboard
        ivec2 foot = ivec2((vec2(tile) + vec2(0.5, 0.75) + aside) * tilePixels);
        ivec2 at = p - foot + ivec2(CELL / 2, CELL - 1);
        if (at != (at & CELL - 1)) continue;
        ivec2 cell = ivec2(whole(own.g) >> 4 & 7, 2 * size + (isSnow(whole(own.r)) ? 1 : 0));
        vec4 plant = texelFetch(far, PLANTS + cell * CELL + at, 0);
        c = mix(c, plant.rgb, plant.a);
    }
    return c;
}
