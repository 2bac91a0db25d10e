// Scenery, markers and effects. SURFACE tells what the body is made of: 0 plain or cloth, 1 stone, 2 metal, 3 rune.
#include "View.glsl"
#include "Noise.glsl"
#include "Body.glsl"
#ifdef MASONRY
#include "Masonry.glsl"
#endif

out vec4 result;

#ifdef LIT_AT_CORNERS
in vec3 inSun;
in vec3 inShade;
in vec3 sunPlace;

void main()
{
    dissolve();
    result = vec4(mix(inShade, inSun, sunlight(sunPlace)), 1.0);
#ifdef MASONRY
    Carving carving = carve();
    result.rgb = result.rgb * carving.tone + emission.rgb * carving.glow;
#endif
#ifdef BLENDS
    result *= color.a * emission.a;
#endif
}
#else

// Stone fills most of the picture, so it leaves out its finest detail first.
#if SURFACE == 1
#define DETAIL (LOOK > 1)
#else
#define DETAIL (LOOK > 0)
#endif
#define GLOSS (DETAIL || SURFACE >= 2)
#define MIRRORS_SKY (LOOK > 0 || SURFACE >= 2) // without it dark stone would be black

#if SURFACE == 1
in vec3 painted;
#endif

vec3 diffuse = vec3(0.0), gloss = vec3(0.0);

void add(vec3 toward, vec3 amount, vec3 n, vec3 view, float sharpness)
{
    float facing = dot(n, toward);
#if SURFACE == 0
    facing = (facing + 0.2) / 1.2; // soft things wrap the light around them
#endif
    diffuse += amount * clamp(facing, 0.0, 1.0);
#if GLOSS
    float shine = clamp(dot(n, normalize(toward + view)), 0.0, 1.0);
    gloss += amount * (exp2((shine - 1.0) * sharpness * 1.44) * clamp(facing * 4.0, 0.0, 1.0));
#endif
}

#if SURFACE == 1 && LOOK > 0
// The rift's clouds drift past the light. They shade stone alone, so that fighters stay as bright as they are.
float cloudlight()
{
    vec2 drift = worldPlace.xz * 0.16 + eye.w * vec2(0.05, 0.02);
    return 0.72 + 0.5 * smoothstep(0.2, 0.8, hills(vec3(drift, eye.w * 0.04)).x);
}
#endif

void main()
{
    dissolve();
    vec3 base = color.rgb, n = normalize(worldNormal);
    vec3 view = normalize(eye.xyz - worldPlace);
    float metallic = shine.x, smoothness = shine.y, sheen = 0.0;

#if SURFACE == 1
    // Stone: broad stains, fine grain, and dust where it lies flat.
    base = stoneColor(base);
  #ifdef MASONRY
    Carving carving = carve();
    base *= carving.tone;
    metallic = 0.0;
    smoothness = 0.16;
  #endif
    vec3 at = askew(bodyPlace + seed * 7.31) * surface.z;
    vec4 stain = hills(at * 1.7);
    float tone = stain.x - 0.5;
  #if LOOK > 0
    float grain = hills(askew(at) * 7.3).x, fine = DETAIL ? hills(askew(at.zxy) * 23.0).x : 0.5;
    tone += (grain - 0.5) * 0.55 + (fine - 0.5) * 0.35;
    base *= 1.0 - (1.0 - smoothstep(0.12, 0.34, grain * 0.6 + fine * 0.4)) * surface.w * 1.4;
  #endif
    base *= 1.0 + tone * surface.y * 5.0;
    base = mix(base, base * vec3(1.12, 1.04, 0.92) + 0.01, clamp(tone * 2.0, 0.0, 1.0) * surface.w * 5.0);
#elif SURFACE == 2
    // Metal: brushed streaks, and worn places that shine less.
    vec3 at = (bodyPlace + seed * 3.7) * surface.z;
    float streak = hills(at * vec3(1.0, 9.0, 9.0)).x - 0.5;
    base *= 1.0 + streak * surface.y * 5.0;
    smoothness -= clamp(streak, 0.0, 1.0) * surface.w * 2.0;
#elif SURFACE == 3
    // Rune: light wanders through it in thin veins that come and go.
    vec3 at = (bodyPlace + seed * 5.3) * surface.z;
    float swell = hills(at * 0.4 + vec3(0.0, eye.w * 0.2, 0.0)).x;
    float vein = hills(at * 0.75 + swell * 1.6 + vec3(0.0, eye.w * 0.3, 0.0)).x;
    sheen = 1.0 - abs(vein * 2.0 - 1.0);
    sheen *= sheen;
    sheen *= sheen * sheen * swell * 2.2;
#endif

#if DETAIL
    if (relief.x > 0.0)
    {
        vec3 rise = hills(askew(bodyPlace + seed * 1.9) * relief.y).yzw + hills((bodyPlace + seed * 2.3) * relief.y * 2.7).yzw * 0.5;
        n = normalize(n - (rise - n * dot(rise, n)) * relief.x);
    }
#endif

    float sharpness = exp2(smoothness * 8.0 + 1.5), lit = sunlight(seenBySun(n));
#if SURFACE == 1 && LOOK > 0
    lit *= cloudlight();
#endif
    for (int i = 0; i < int(sun.y); i++)
        if (shines(i))
            add(lights[i].direction.xyz, lights[i].color.rgb * (i == 0 ? lit : 1.0), n, view, sharpness);
    vec3 around = ambientLight(n);
#if SURFACE == 1
    diffuse = onStone(gathered(diffuse));
    around = onStone(around);
    gloss = onStone(gloss);
#endif
#ifdef LAMPS
    for (int i = int(sun.y); i < int(ambient.a); i++)
    {
        if (!shines(i))
            continue;
        vec4 light = arrival(lights[i]);
        add(light.xyz, lights[i].color.rgb * light.w, n, view, sharpness);
    }
#endif

    float facing = clamp(dot(n, view), 0.0, 1.0), edge = 1.0 - facing;
    // Sides that turn away darken a little, so that round bodies read as round under any number of lamps.
#if SURFACE == 0
    float form = 0.34 + 0.66 * facing * facing * (1.6 - 0.6 * facing);
#else
    float form = 0.62 + 0.38 * facing;
#endif
    around *= form;
    diffuse = gathered(diffuse) * form;
    vec3 light = base * (1.0 - metallic * 0.75) * (diffuse + around);
#if MIRRORS_SKY
    // Smooth things also mirror the sky around them, most of all at their rim.
    vec3 mirror = mix(vec3(0.05), base, metallic);
    vec3 sky = ambientLight(reflect(-view, n)) * 2.2 + diffuse * 0.25;
    float grazing = edge * edge * edge * edge;
    light += mirror * gloss * (smoothness * smoothness * 3.0 + 0.05);
    light += (mirror + (1.0 - mirror) * grazing * smoothness * 0.5) * sky * smoothness;
#endif

    // The crisp bright rim that lifts every body off the dark.
#if SURFACE != 1
    float rim = smoothstep(0.55, 0.8, edge * (0.8 + 0.2 * n.y)) * shine.z;
    rim *= 1.0 - step(0.999, worldNormal.y) * step(length(fwidth(worldNormal)), 0.0001); // floors have none
    light += rim * (ambientLight(n) * 14.0 + diffuse * 1.6) * (0.3 + base);
#endif

#if SURFACE == 3
    light += emission.rgb * (0.75 + sheen * 1.8 + edge * edge * 0.8) + base * sheen * 0.25;
#elif defined(MASONRY)
    light += emission.rgb * carving.glow;
#elif SURFACE == 1
    light += emission.rgb + painted;
#else
    light += emission.rgb;
#endif
    result = finish(light);
}
#endif
