// What the masons cut into the temple's floor. The shape tells the piece: see FloorCarving.cs.

flat in vec3 bodyScale;

const float Turn = 6.2831853;

struct Carving
{
    float tone; // times the light of the stone
    float glow; // how much of the piece's own light comes through
};

float pixel; // metres on the floor

// 1 in a groove of some width, which is this far away.
float groove(float away, float width)
{
    return clamp((width * 0.5 - abs(away)) / pixel + 0.5, 0.0, 1.0) * min(width / pixel, 1.0);
}

// Metres to the nearest of some equal spokes around the middle.
float toSpoke(float turns, float count, float radius)
{
    return (fract(turns * count + 0.5) - 0.5) * Turn * radius / count;
}

// The edge of a slab, given the metres to it: a dark joint, and a worn bevel that catches the light.
float bevel(float inside)
{
    return (1.0 - 0.3 * groove(inside, 0.03)) * (1.0 + 0.16 * groove(inside - 0.035, 0.04)) * (0.86 + 0.14 * min(inside * 3.5, 1.0));
}

// The rings and slabs are those of EnvironmentGeometryMeshes.TemplePaving.
Carving paving(vec2 at)
{
    float radius = length(at), rings = (radius - 1.88) / 1.48, ring = floor(rings);
    float slabs = 16.0 + 8.0 * ring, turns = atan(at.y, at.x) / Turn - 0.5 * mod(ring, 2.0) / slabs;
    float inside = min((0.5 - abs(fract(rings) - 0.5)) * 1.48 - 0.02, abs(toSpoke(turns, slabs, radius)) - 0.003 * radius);
#if LOOK > 1
    inside -= 0.035 * smoothstep(0.6, 0.9, hills(vec3(at * 6.1, 0.5)).x); // chipped
#endif
    return Carving(bevel(max(inside, 0.0)), 0.0);
}

// A raised slab with a frame and a row of diamonds.
Carving slab(vec2 at, vec2 size)
{
    vec2 toEdge = size * 0.5 - abs(at);
    float inside = min(toEdge.x, toEdge.y), unit = size.y;
    float diamond = abs(fract(at.x / unit * 1.3 + 0.5) - 0.5) / 1.3 * unit + abs(at.y) - 0.22 * unit;
    float cut = max(groove(inside - 0.17 * unit, 0.03), groove(diamond, 0.04) * step(0.4 * unit, toEdge.x));
    return Carving((1.2 - 0.45 * cut) * (1.0 - 0.5 * groove(inside, 0.04)), 0.0);
}

// A strip of links, let into the floor.
Carving strip(vec2 at)
{
    float gap = groove((fract(at.y / 0.74) - 0.5) * 0.74, 0.07);
    return Carving(0.85 - 0.4 * gap, 0.025 * (1.0 - gap));
}

// A sun of stone: rays in a ring of keystones. A little light is left in its deepest cuts.
Carving medallion(vec2 at, float size)
{
    float radius = length(at), part = radius / size, turns = atan(at.y, at.x) / Turn;
    float ray = toSpoke(turns, 8.0, radius), star = abs(ray) - (0.76 - part) * size * 0.3;
    float isRim = step(0.8, part), isRay = step(star, 0.0) * (1.0 - isRim);
    float tone = mix(mix(0.62, ray > 0.0 ? 1.35 : 0.95, isRay), 1.1, isRim);
    float deep = groove(radius - 0.8 * size, 0.04);
    float cut = max(max(deep, groove(radius - size, 0.09)), mix(groove(star, 0.04), groove(toSpoke(turns, 24.0, radius), 0.035), isRim));
    return Carving(tone * (1.0 - 0.65 * cut), deep * 0.35);
}

Carving carve()
{
    pixel = forward.w * distance(worldPlace, eye.xyz) * 1.4;
    if (warning.y < 0.5)
        return paving(worldPlace.xz);
    if (warning.y < 1.5)
        return slab(bodyPlace.xz, bodyScale.xz);
    return warning.y < 2.5 ? strip(bodyPlace.xz) : medallion(bodyPlace.xz, bodyScale.x * 0.5);
}
