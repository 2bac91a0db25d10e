// What all solid bodies share: fading, the light that falls on them, and the glimmer at their rim.

#include "Fade.glsl"

in vec3 worldNormal;
in vec3 bodyPlace;
in vec2 picturePlace;
flat in vec4 shine; // metallic, smoothness, rim strength, rim power
flat in vec4 surface; // class, variation, scale, wear
flat in uvec2 shiningLights;
flat in float seed;
flat in float receivesShadow;

uniform sampler2DShadow shadows;
#ifdef PICTURE
uniform sampler2D picture;
#endif

// The finished colour of a body. See-through ones are multiplied by their alpha, as blending takes them.
vec4 finish(vec3 light)
{
    vec4 shown = vec4(withFog(light, worldPlace), 1.0);
#ifdef BLENDS
    shown *= color.a * emission.a;
#endif
    return shown;
}

vec3 baseColor()
{
#ifdef PICTURE
    return color.rgb * toLinear(texture(picture, picturePlace).rgb);
#else
    return color.rgb;
#endif
}

// The rift glows from above in cool light; its depth sends up a little violet.
vec3 ambientLight(vec3 n)
{
    float up = n.y * 0.5 + 0.5;
    vec3 rift = ambient.rgb * mix(vec3(1.05, 0.72, 1.15), vec3(1.75, 2.0, 2.3), up);
    return max(rift, vec3(0.085, 0.035, 0.075) * up); // the stars stay when all else goes dark
}

float sunlight(vec3 n)
{
    vec3 seen = (toShadow * vec4(worldPlace + n * fogRange.w * 1.5, 1.0)).xyz;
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

// Where many lamps meet, a body keeps its drawing instead of turning white.
vec3 gathered(vec3 light)
{
    float peak = max(light.r, max(light.g, light.b)), over = max(peak - 0.7, 0.0);
    return light * ((peak - over + over / (1.0 + over * 0.9)) / max(peak, 0.001));
}

bool shines(int number)
{
    return ((number < 32 ? shiningLights.x : shiningLights.y) >> uint(number & 31) & 1u) != 0u;
}

// The direction toward a light, and how much of it arrives.
vec4 arrival(Light light)
{
    vec3 toward = light.position.xyz - worldPlace;
    float away = dot(toward, toward);
    float falloff = clamp(1.0 - away * away * light.position.w * light.position.w, 0.0, 1.0);
    falloff = falloff * falloff / max(away, 0.05);
    bool isNear = light.position.w > 0.0;
    toward = isNear ? toward * inversesqrt(max(away, 1e-6)) : light.direction.xyz;
    float cone = clamp(dot(toward, light.direction.xyz) * light.color.w + light.direction.w, 0.0, 1.0);
    return vec4(toward, (isNear ? falloff : 1.0) * cone * cone);
}
