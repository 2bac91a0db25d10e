// What all solid bodies share: fading, the light that falls on them, and the glimmer at their rim.

#include "Fade.glsl"

in vec3 worldNormal;
in vec3 bodyPlace;
in vec2 picturePlace;
flat in vec4 shine; // metallic, smoothness, rim strength, rim power
flat in vec4 surface; // class, variation, scale, wear
flat in vec4 warning; // progress, shape, detail, pattern
flat in uvec2 shiningLights;
flat in float seed;
flat in float receivesShadow;

#include "Light.glsl"

uniform sampler2DShadow shadows;

// The finished colour of a body. See-through ones are multiplied by their alpha, as blending takes them.
vec4 finish(vec3 light)
{
    vec4 shown = vec4(withFog(light, worldPlace), 1.0);
#ifdef BLENDS
    shown *= color.a * emission.a;
#endif
    return shown;
}

// Given a place in the sun's map.
float sunlight(vec3 seen)
{
#if LOOK == 0
    float lit = texture(shadows, seen);
#else
    // Four soft taps, turned from pixel to pixel, wash into one broad edge.
    float turn = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) * 6.2831853;
    vec2 way = vec2(cos(turn), sin(turn)) * (sun.x * (LOOK == 2 ? 1.9 : 1.3)) / vec2(textureSize(shadows, 0));
    float lit = texture(shadows, seen + vec3(way, 0.0)) + texture(shadows, seen - vec3(way, 0.0))
        + texture(shadows, seen + vec3(-way.y, way.x, 0.0) * 0.5) + texture(shadows, seen + vec3(way.y, -way.x, 0.0) * 0.5);
    lit *= 0.25;
#endif
    return mix(1.0, lit, fogRange.z * receivesShadow);
}
