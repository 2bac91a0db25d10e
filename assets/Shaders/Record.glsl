// The record of the body being drawn. DrawRecord.cs and MaterialValues.cs lie in memory in this order.

uniform usamplerBuffer records;

layout(location = 4) in int record;

vec4 recordRow(int row)
{
    return uintBitsToFloat(texelFetch(records, record * 11 + row));
}

struct Place
{
    vec4 x, y, z; // dot products with (position, 1) give the place in the world
};

#ifdef BENDS
uniform samplerBuffer bones;

layout(location = 6) in uvec4 followed; // two bones, and how much of the vertex belongs to the first

Place readPlace()
{
    int first = int(texelFetch(records, record * 11 + 10).w >> 1u);
    int a = (first + int(followed.x)) * 3, b = (first + int(followed.y)) * 3;
    float t = 1.0 - float(followed.z) / 255.0;
    return Place(
        mix(texelFetch(bones, a), texelFetch(bones, b), t),
        mix(texelFetch(bones, a + 1), texelFetch(bones, b + 1), t),
        mix(texelFetch(bones, a + 2), texelFetch(bones, b + 2), t));
}
#else
Place readPlace()
{
    return Place(recordRow(0), recordRow(1), recordRow(2));
}
#endif

vec3 toWorld(Place place, vec3 point)
{
    vec4 p = vec4(point, 1.0);
    return vec3(dot(place.x, p), dot(place.y, p), dot(place.z, p));
}

// Right under uneven and mirrored scales too. Not of length 1.
vec3 normalToWorld(Place place, vec3 normal)
{
    vec3 x = vec3(place.x.x, place.y.x, place.z.x), y = vec3(place.x.y, place.y.y, place.z.y), z = vec3(place.x.z, place.y.z, place.z.z);
    vec3 yz = cross(y, z);
    return (normal.x * yz + normal.y * cross(z, x) + normal.z * cross(x, y)) * (dot(x, yz) < 0.0 ? -1.0 : 1.0);
}

vec3 normalizeSafely(vec3 v)
{
    float square = dot(v, v);
    return square > 1e-20 ? v * inversesqrt(square) : vec3(0.0, 1.0, 0.0);
}
