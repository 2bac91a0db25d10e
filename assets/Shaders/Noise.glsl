// Smooth random hills, for surfaces that nobody painted.

float scatter(uvec3 cell)
{
    cell *= uvec3(1597334673u, 3812015801u, 2798796415u);
    uint mixed = (cell.x ^ cell.y ^ cell.z) * 1597334673u;
    return float(mixed >> 8) * (1.0 / 16777216.0);
}

// Turns a place, so that the hills' grid never runs along a body's edges.
vec3 askew(vec3 place)
{
    return mat3(0.36, 0.48, -0.80, -0.80, 0.60, 0.00, 0.48, 0.64, 0.60) * place;
}

// The height, 0 to 1, and how it rises along each axis.
vec4 hills(vec3 place)
{
    vec3 corner = floor(place), f = place - corner;
    uvec3 c = uvec3(ivec3(corner));
    vec3 s = f * f * (3.0 - 2.0 * f), rise = 6.0 * f * (1.0 - f);
    float a = scatter(c), b = scatter(c + uvec3(1u, 0u, 0u));
    float d = scatter(c + uvec3(0u, 1u, 0u)), e = scatter(c + uvec3(1u, 1u, 0u));
    float g = scatter(c + uvec3(0u, 0u, 1u)), h = scatter(c + uvec3(1u, 0u, 1u));
    float i = scatter(c + uvec3(0u, 1u, 1u)), j = scatter(c + uvec3(1u, 1u, 1u));
    float x0 = mix(a, b, s.x), x1 = mix(d, e, s.x), x2 = mix(g, h, s.x), x3 = mix(i, j, s.x);
    float y0 = mix(x0, x1, s.y), y1 = mix(x2, x3, s.y);
    return vec4(mix(y0, y1, s.z),
        mix(mix(b - a, e - d, s.y), mix(h - g, j - i, s.y), s.z) * rise.x,
        mix(x1 - x0, x3 - x2, s.z) * rise.y,
        (y1 - y0) * rise.z);
}
