#include "View.glsl"
#include "Record.glsl"

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 tint;

out vec3 worldPlace;
out vec3 worldNormal;
out vec3 bodyPlace; // metres along the body's own axes, so that patterns move with it
out vec2 picturePlace;
flat out vec3 bodyScale;
out vec4 color;
flat out vec4 emission; // and how much of the body is shown
flat out vec4 shine; // metallic, smoothness, rim strength, rim power
flat out vec4 surface; // class, variation, scale, wear
flat out vec4 relief; // relief, frequency, highlight compression, near fade
flat out vec4 warning; // progress, shape, detail, pattern
flat out float contrast;
flat out uvec2 shiningLights;
flat out float seed;
flat out float receivesShadow;
#if SURFACE == 1
out vec3 painted; // light: stone glows where its vertex colours are less than opaque
#endif

#include "Light.glsl"

#ifdef LIT_AT_CORNERS
out vec3 inSun;
out vec3 inShade;
out vec3 sunPlace;

void lightCorner()
{
    vec3 n = worldNormal, distant = vec3(0.0), near = vec3(0.0);
    for (int i = 1; i < int(sun.y); i++)
        if (shines(i))
            distant += lights[i].color.rgb * max(dot(n, lights[i].direction.xyz), 0.0);
#ifdef LAMPS
    for (int i = int(sun.y); i < int(ambient.a); i++)
    {
        vec4 lamp = arrival(lights[i]);
        if (shines(i))
            near += lights[i].color.rgb * lamp.w * max(dot(n, lamp.xyz), 0.0);
    }
#endif
    vec3 direct = sun.y > 0.0 && shines(0) ? lights[0].color.rgb * max(dot(n, lights[0].direction.xyz), 0.0) : vec3(0.0);
    vec3 around = ambientLight(n), base = stoneColor(color.rgb) * (0.62 + 0.38 * max(dot(n, normalize(eye.xyz - worldPlace)), 0.0));
    vec3 own = base * gathered(near) + painted;
#ifndef MASONRY
    own += emission.rgb;
#endif
    inSun = withFog(base * onStone(gathered(distant + direct) + around) + own, worldPlace);
    inShade = withFog(base * onStone(gathered(distant) + around) + own, worldPlace);
    sunPlace = seenBySun(n);
}
#endif

void main()
{
    Place place = readPlace();
    worldPlace = toWorld(place, position);
    worldNormal = normalizeSafely(normalToWorld(place, normal));
    vec3 scale = vec3(
        length(vec3(place.x.x, place.y.x, place.z.x)),
        length(vec3(place.x.y, place.y.y, place.z.y)),
        length(vec3(place.x.z, place.y.z, place.z.z)));
    bodyPlace = position * scale;
    bodyScale = scale;
    picturePlace = uv;

    vec4 base = recordRow(3);
    color = vec4(toLinear(base.rgb * tint.rgb), base.a * tint.a);
    vec4 rows7 = recordRow(7), rows8 = recordRow(8), rows9 = recordRow(9);
    uvec4 last = texelFetch(records, record * 11 + 10);
    emission = vec4(toLight(recordRow(4).rgb), rows8.x);
    shine = recordRow(5);
    surface = recordRow(6);
    relief = vec4(rows7.xyz, rows8.y);
    warning = vec4(rows8.zw, rows9.xy);
    contrast = rows9.z;
    shiningLights = last.xy;
    seed = float(last.z % 1024u);
    receivesShadow = float(last.w & 1u);
#if SURFACE == 1
    painted = ember(color.rgb, 1.0 - tint.a);
#endif
#ifdef DECAL
    // Nearer to the eye and at the same place in the picture, so that no slab of the floor cuts a hole into it.
    gl_Position = toPicture * vec4(mix(worldPlace, eye.xyz, 0.004), 1.0);
#else
    gl_Position = toPicture * vec4(worldPlace, 1.0);
#endif
#ifdef LIT_AT_CORNERS
    lightCorner();
#endif
}
