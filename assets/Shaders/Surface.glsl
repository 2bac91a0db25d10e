// What solid bodies share: dissolving, and the light that falls on them.

in vec3 worldPlace;
in vec3 worldNormal;
in vec3 bodyPlace;
in vec2 picturePlace;
in vec4 color;
flat in vec4 emission;
flat in vec4 shine;
flat in vec4 surface;
flat in vec4 relief;
flat in uvec2 shiningLights;
flat in float seed;
flat in float receivesShadow;

uniform sampler2DShadow shadows;

// Fading bodies stay solid: a fixed pattern leaves out some of their pixels.
void dissolve()
{
#ifdef DITHERS
    const float pattern[16] = float[](0.03, 0.53, 0.16, 0.66, 0.78, 0.28, 0.91, 0.41, 0.22, 0.72, 0.09, 0.59, 0.97, 0.47, 0.84, 0.34);
    ivec2 pixel = ivec2(gl_FragCoord.xy) & 3;
    float shown = emission.a;
    if (relief.w > 0.0)
        shown *= clamp(distance(worldPlace, eye.xyz) / relief.w * 1.6 - 0.6, 0.0, 1.0);
    if (shown <= pattern[pixel.y * 4 + pixel.x])
        discard;
#endif
}

float sunlight(vec3 n)
{
    vec3 seen = (toShadow * vec4(worldPlace + n * fogRange.w * 1.5, 1.0)).xyz;
    return mix(1.0, texture(shadows, seen), fogRange.z * receivesShadow);
}

vec3 lightFrom(Light light, vec3 n)
{
    vec3 toward = light.position.xyz - worldPlace;
    float away = dot(toward, toward);
    float falloff = clamp(1.0 - away * away * light.position.w * light.position.w, 0.0, 1.0);
    falloff = falloff * falloff / max(away, 0.05);
    bool isNear = light.position.w > 0.0;
    toward = isNear ? toward * inversesqrt(max(away, 1e-6)) : light.direction.xyz;
    falloff = isNear ? falloff : 1.0;
    float cone = clamp(dot(toward, light.direction.xyz) * light.color.w + light.direction.w, 0.0, 1.0);
    return light.color.rgb * (clamp(dot(n, toward), 0.0, 1.0) * falloff * cone);
}

bool shines(int number)
{
    return ((number < 32 ? shiningLights.x : shiningLights.y) >> uint(number & 31) & 1u) != 0u;
}

vec3 directLight(vec3 n)
{
    // The sun stands alone in front: a shadow looked up inside the loop would be looked up for every light.
    vec3 sum = shines(0) ? lightFrom(lights[0], n) * sunlight(n) : vec3(0.0);
    for (int i = 1; i < int(ambient.a); i++)
        if (shines(i))
            sum += lightFrom(lights[i], n);
    return sum;
}
