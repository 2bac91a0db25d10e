// Enemy bodies: light in clear bands, coloured shadows, a hard rim.
#include "View.glsl"
#include "Body.glsl"

out vec4 result;

// Too steep for the eye to tell it from a smooth one.
float ramp(float from, float to, float value)
{
    return clamp((value - from) / (to - from), 0.0, 1.0);
}

float band(float facing)
{
    return ramp(-0.02, 0.05, facing) * 0.62 + ramp(0.48, 0.56, facing) * 0.38;
}

vec3 light = vec3(0.0), glint = vec3(0.0);

void add(vec3 toward, vec3 amount, vec3 n, vec3 view, float sharpness)
{
    light += amount * band(dot(n, toward));
#if LOOK > 0
    float mirrored = exp2((dot(n, normalize(toward + view)) - 1.0) * sharpness * 1.44);
    glint += amount * smoothstep(0.45, 0.6, mirrored);
#endif
}

void main()
{
    dissolve();
    vec3 base = baseColor(), n = normalize(worldNormal);
    vec3 view = normalize(eye.xyz - worldPlace);
    float sharpness = exp2(shine.y * 6.0 + 2.0);
    for (int i = 0; i < int(sun.y); i++)
        if (shines(i))
            add(lights[i].direction.xyz, lights[i].color.rgb, n, view, sharpness);
#ifdef LAMPS
    for (int i = int(sun.y); i < int(ambient.a); i++)
    {
        if (!shines(i))
            continue;
        vec4 lamp = arrival(lights[i]);
        add(lamp.xyz, lights[i].color.rgb * lamp.w, n, view, sharpness);
    }
#endif

    float edge = 1.0 - clamp(dot(n, view), 0.0, 1.0);
    vec3 around = ambientLight(n);
    light = gathered(light);
    vec3 sum = base * (light + around) + glint * mix(vec3(0.12), base, shine.x) * shine.y;
    float rim = ramp(0.62, 0.70, edge * (0.8 + 0.2 * n.y)) * shine.z;
    sum += rim * (around * 14.0 + light * 1.6) * (0.3 + base);
    sum = mix(sum, sum / (1.0 + dot(sum, vec3(0.3, 0.59, 0.11))) * 1.15, clamp(relief.z, 0.0, 1.0));
    result = finish(sum + emission.rgb);
}
