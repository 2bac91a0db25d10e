// How light arrives, for pixels and for corners. Whoever includes this has a worldPlace and the body's shiningLights.

#if LOOK == 0 && SURFACE == 1
#define LIT_AT_CORNERS // Without a graphics card that is enough for stone: its faces are small and flat.
#endif

// The place of a surface in the sun's map, a little above itself.
vec3 seenBySun(vec3 n)
{
    return (toShadow * vec4(worldPlace + n * fogRange.w * 1.5, 1.0)).xyz;
}

// The rift glows from above in cool light; its depth sends up a little violet.
vec3 ambientLight(vec3 n)
{
    float up = n.y * 0.5 + 0.5;
    vec3 rift = ambient.rgb * mix(vec3(1.05, 0.72, 1.15), vec3(1.75, 2.0, 2.3), up);
    return max(rift, vec3(0.085, 0.035, 0.075) * up); // the stars stay when all else goes dark
}

// Where many lamps meet, a body keeps its drawing instead of turning white.
vec3 gathered(vec3 light)
{
    float peak = max(light.r, max(light.g, light.b)), over = max(peak - 0.7, 0.0);
    return light * ((peak - over + over / (1.0 + over * 0.9)) / max(peak, 0.001));
}

// Light with only a part of its colour, and about as bright.
vec3 paled(vec3 light, float hue)
{
    float grey = 0.5 * (dot(light, vec3(0.3, 0.59, 0.11)) + max(light.r, max(light.g, light.b)));
    return mix(vec3(grey), light, hue);
}

// Stone is the quiet ground of the fight. It takes little colour from the sky and much from its room, and darkens toward the rim.
vec3 onStone(vec3 light)
{
    float outward = smoothstep(0.25, 1.05, length(worldPlace.xz) * stone.w);
    float low = 1.0 - 0.75 * smoothstep(0.1, 1.6, worldPlace.y);
    return paled(light, 0.26) * stone.rgb * (1.14 - 0.62 * outward * low);
}

// What stone is like in the light. Even the darkest shows its shape, and what is let into the paving is of one quarry with it.
vec3 stoneColor(vec3 color)
{
#ifdef MASONRY
    return warning.y < 0.5 ? color * 1.35 + 0.014 : mix(vec3(0.115, 0.1, 0.08), color * 1.3, 0.35);
#else
    return color * 1.3 + 0.008;
#endif
}

// The light of flames, embers and gems that are painted into stone. It breathes, each place in its own time.
vec3 ember(vec3 color, float strength)
{
    return color * strength * strength * 4.0 * (1.0 + 0.22 * sin(eye.w * 2.3 + worldPlace.x * 1.3 + worldPlace.z * 0.9));
}

bool shines(int number)
{
    return ((number < 32 ? shiningLights.x : shiningLights.y) >> uint(number & 31) & 1u) != 0u;
}

// The direction toward a lamp, and how much of its light arrives.
vec4 arrival(Light light)
{
    vec3 toward = light.position.xyz - worldPlace;
    float away = dot(toward, toward);
    float falloff = clamp(1.0 - away * away * light.position.w * light.position.w, 0.0, 1.0);
    falloff = falloff * falloff / max(away, 0.05);
    toward *= inversesqrt(max(away, 1e-6));
    float cone = clamp(dot(toward, light.direction.xyz) * light.color.w + light.direction.w, 0.0, 1.0);
    return vec4(toward, falloff * cone * cone);
}
