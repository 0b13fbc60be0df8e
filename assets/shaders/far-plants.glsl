// Plants of the far view. Each stands on its own tile, where the near view shows it, and can reach into the tiles around.

uniform sampler2D map;          // one texel per tile
uniform sampler2D far;          // far.png: below its 8 x 4 textures lie the plants, a column for each, and a row for each size

// The first of the 2 x 3 tiles whose plants reach a pixel: plants are less than two tiles wide and high, and stand a little beside the
// middle of their tile
ivec2 firstTile(ivec2 p) { return ivec2(ceil((vec2(p) + 0.5) / tilePixels - vec2(1.41, 1.13))); }

int plantOn(ivec2 tile) {
    return tile == clamp(tile, ivec2(0), mapSize - 1) ? whole(texelFetch(map, tile, 0).g) >> 4 : 0;
}

// A bit mask of the six tiles, with a bit for each that has a plant: the lowest two for the northern row, and of each row the higher one
// for the east
int plantsAt(ivec2 p) {
    ivec2 tile = firstTile(p);
    int found = 0;
    for (int i = 0; i < 6; i++) found |= min(plantOn(tile + ivec2(i & 1, i >> 1)), 1) << i;
    return found;
}

// Draws the plants over the ground, those in the south last (painter's algorithm)
vec3 withPlants(vec3 c, ivec2 p, int which) {
    // The row of far.png with the plants for this scale, as FarSizes.At finds it
    int size = clamp(int(floor(log2(FAR_BEGIN / tilePixels) / log2(PLANT_STEP))), 0, PLANT_SIZES - 1);
    ivec2 first = firstTile(p);
    for (int i = 0; which != 0; i++, which >>= 1) {
        if ((which & 1) == 0) continue;
        ivec2 tile = first + ivec2(i & 1, i >> 1);
        vec4 own = texelFetch(map, tile, 0);
        int chance = (tile.x * 73 ^ tile.y * 151) * 619 >> 4;
        vec2 aside = vec2((chance & 7) - 4, (chance >> 3 & 7) - 4) * vec2(0.03, 0.06);          // or woods would look like a chessboard
        ivec2 foot = ivec2((vec2(tile) + vec2(0.5, 0.75) + aside) * tilePixels);
        ivec2 at = p - foot + ivec2(PLANT_CELL / 2, PLANT_CELL - 1);
        if (at != (at & PLANT_CELL - 1)) continue;
        ivec2 cell = ivec2((whole(own.g) >> 4) + (isSnow(whole(own.r)) ? PLANTS : 0), size);
        vec4 plant = texelFetch(far, ivec2(0, 512) + cell * PLANT_CELL + at, 0);
        c = mix(c, plant.rgb, plant.a);
    }
    return c;
}
