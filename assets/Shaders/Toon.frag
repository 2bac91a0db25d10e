// Heroes and enemies: light in clear bands, a cool shadow side, a thin rim.
#include "View.glsl"
#include "Body.glsl"

out vec4 result;

const float LightHue = 0.2; // how much of the lamps' colour a body takes: fighters are known by their own
const vec3 Shadow = vec3(0.26, 0.31, 0.55);
const vec3 HalfLight = vec3(0.68, 0.69, 0.78);
const float Bloom = 1.9; // of eyes, blades and runes

// Too steep for the eye to tell it from a smooth one.
float ramp(float from, float to, float value)
{
    return clamp((value - from) / (to - from), 0.0, 1.0);
}

void main()
{
    dissolve();
    vec3 base = color.rgb, n = normalize(worldNormal);
    vec3 view = normalize(eye.xyz - worldPlace);

    // The lamps decide how bright a body is, and one key from above the viewer's shoulder gives it form.
    // Lamps from all sides would leave it no shadow.
    vec3 light = vec3(0.0);
    for (int i = 0; i < int(sun.y); i++)
        if (shines(i))
            light += lights[i].color.rgb * (0.55 + 0.45 * dot(n, lights[i].direction.xyz));
#ifdef LAMPS
    for (int i = int(sun.y); i < int(ambient.a); i++)
    {
        if (!shines(i))
            continue;
        vec4 lamp = arrival(lights[i]);
        light += lights[i].color.rgb * lamp.w * (0.55 + 0.45 * dot(n, lamp.xyz));
    }
#endif
    light = paled(gathered(light + ambientLight(n)), LightHue) * 0.9;

    vec3 right = normalize(vec3(forward.z, 0.0, -forward.x) + vec3(0.0001, 0.0, 0.0));
    vec3 key = normalize(right * 0.62 + vec3(0.0, 0.66, 0.0) - forward.xyz * 0.3);
    float facing = dot(n, key), edge = 1.0 - clamp(dot(n, view), 0.0, 1.0);
    vec3 form = mix(mix(Shadow * (0.9 + 0.25 * n.y), HalfLight, ramp(0.1, 0.17, facing)), vec3(1.0), ramp(0.58, 0.66, facing));
    vec3 sum = base * light * form;
#if LOOK > 0
    float mirrored = exp2((dot(n, normalize(key + view)) - 1.0) * exp2(shine.y * 6.0 + 3.0));
    sum += light * smoothstep(0.45, 0.6, mirrored) * mix(base * 0.5 + 0.03, base * 1.5, shine.x) * shine.y;
#endif

    // The sky's cool light lines the shadow side, so that a dark body stands off a dark floor.
    float rim = ramp(0.56, 0.64, edge * (0.85 + 0.15 * n.y));
    sum += rim * light * (base + 0.1) * (vec3(0.3, 0.42, 0.7) * ramp(0.3, 0.0, facing) + shine.z * 0.9);
    sum = mix(sum, sum / (1.0 + dot(sum, vec3(0.3, 0.59, 0.11))) * 1.15, clamp(relief.z, 0.0, 1.0));

    // A faint glow would lie on a body like a veil, so it gathers at the rim, where even the faintest shows. Only strong light comes from all of it.
    float glow = max(emission.r, max(emission.g, emission.b)), strong = smoothstep(0.3, 0.7, glow);
    float spread = mix(0.015 + rim * 0.45 / (glow + 0.07), Bloom * (0.55 + 0.45 * form.g), strong);
    spread /= 1.0 + 0.45 * max(glow - 1.5, 0.0); // or the bloom of an open core would swallow the signs around it
    float whiteHot = smoothstep(1.3, 2.0, glow) * ramp(0.4, 0.1, edge) * 1.6; // a boss's core outshines its claws
    result = finish(sum + emission.rgb * spread + whiteHot);
}
