// Which kind of ground is seen at a pixel, in the near and in the far view. The four tiles whose middles are nearest vote for their kinds,
// so in its middle each tile shows its own. Borders are bent only by the weights of these votes.

vec4 tiles[4];                  // texels of the four tiles: north-west, north-east, south-west, south-east
vec4 kinds, nearness, votes;    // of each of them. Nearness holds bilinear weights; it adds up to 1, and so do the votes
float snowOnRock;               // how much of the rock around is white, from 0 to 1

vec4 channelOf(int i) { return vec4(tiles[0][i], tiles[1][i], tiles[2][i], tiles[3][i]); }
// The part of the votes, or of the nearness, that belongs to tiles of a sort
float partOf(int sort, vec4 of) { return dot(of, vec4((ivec4(sort) >> ivec4(kinds)) & 1)); }
// Makes borders ragged: noise strengthens the votes for one kind or land against another
vec4 ragged(vec4 votes, vec4 what, float rough) { return votes * (1.0 + rough * sign(what - dot(votes, what) / dot(votes, vec4(1.0)))); }
// For each of the four tiles: the sum of the votes of all tiles with the same kind, or land, as it
vec4 together(vec4 votes, vec4 what) {
    return vec4(dot(votes, vec4(equal(what, what.xxxx))), dot(votes, vec4(equal(what, what.yyyy))),
                dot(votes, vec4(equal(what, what.zzzz))), dot(votes, vec4(equal(what, what.wwww))));
}

void readTiles(vec2 place) {
    vec2 q = place - 0.5, f = fract(q);
    ivec2 last = mapSize - 1, first = ivec2(floor(q)), low = clamp(first, ivec2(0), last), high = clamp(first + 1, ivec2(0), last);
    tiles = vec4[](texelFetch(texture0, low, 0), texelFetch(texture0, ivec2(high.x, low.y), 0),
                   texelFetch(texture0, ivec2(low.x, high.y), 0), texelFetch(texture0, high, 0));
    kinds = floor(channelOf(0) * 255.0 + 0.5);
    nearness = vec4((1.0 - f.x) * (1.0 - f.y), f.x * (1.0 - f.y), (1.0 - f.x) * f.y, f.x * f.y);
    if (!HAS_NIGHT) return;
    vec2 isLow = vec2(equal(low, first)), isHigh = vec2(equal(high, first + 1));            // beyond the map lies deep sea
    kinds *= vec4(isLow.x, isHigh.x, isLow.x, isHigh.x) * vec4(isLow.yy, isHigh.yy);
}

// How much noise counts: at borders, not in the middle of a tile. Slow is noise from 0 to 1
float roughnessOf(vec4 slow) {
    float far = 1.0 - max(max(nearness.x, nearness.y), max(nearness.z, nearness.w));
    return (slow.y + slow.z - 1.0) * min(2.0 * far * far, 0.6);
}

// The kind of the tile that has the most of "all"
int winner(vec4 all) {
    vec2 north = all.x >= all.y ? vec2(all.x, kinds.x) : vec2(all.y, kinds.y);
    vec2 south = all.z >= all.w ? vec2(all.z, kinds.z) : vec2(all.w, kinds.w);
    return int(north.x >= south.x ? north.y : south.y);
}

// The kind of rock at a place: bare, or under snow. The weight of a tile at the edge of the rock (from BorderShapes.cs) only decides where
// the rock ends. It may be so low that the tile would never show whether snow lies on it, so here it is at least half of the largest weight
int voteOnRock(float rough) {
    vec4 white = vec4(equal(kinds, vec4(KIND_SNOW_ON_ROCK))), rock = white + vec4(equal(kinds, vec4(KIND_ROCK)));
    vec4 holds = channelOf(3) * rock, isAtEdge = mod(floor(channelOf(2) * 255.0 + 0.5), 2.0);
    float strongest = max(max(holds.x, holds.y), max(holds.z, holds.w));
    vec4 all = ragged(nearness * rock * max(holds, 0.5 * strongest * isAtEdge), kinds, rough);
    snowOnRock = dot(all, white) / dot(all, vec4(1.0));
    return snowOnRock > 0.5 ? KIND_SNOW_ON_ROCK : KIND_ROCK;
}

// The kind of ground at a place, in tiles. First the lands vote, then the kinds on the one that has won: so the border of a land keeps its
// shape when grass grows there. Snow on rock comes last, so that mountains keep their shape to the pixel
int voteAt(vec2 place, vec4 slow) {
    readTiles(place);
    if (!HAS_BORDERS) return int(kinds.x);
    vec4 bare = mix(kinds, vec4(KIND_ROCK), equal(kinds, vec4(KIND_SNOW_ON_ROCK)));
    vec4 lands = vec4(LAND[int(bare.x)], LAND[int(bare.y)], LAND[int(bare.z)], LAND[int(bare.w)]);
    vec4 held = nearness * channelOf(3);
    float rough = roughnessOf(slow);
    votes = ragged(held, lands, rough);
    votes /= dot(votes, vec4(1.0));
    int kind = winner(together(votes, lands) * 64.0 + together(ragged(held, bare, rough), bare));
    return kind == KIND_ROCK || kind == KIND_SNOW_ON_ROCK ? voteOnRock(rough) : kind;
}
