// From the light of the scene to the colours of the display, in one step.
in vec2 place;
out vec4 color;

uniform sampler2D picture;
uniform sampler2D bloom;
uniform vec2 strengths; // exposure factor, bloom
uniform vec3 tones;     // contrast, saturation, vignette
uniform vec3 shadowTint;
uniform vec3 highlightTint;

// Keeps the middle tones, rolls bright light off softly, and answers display values.
vec3 Film(vec3 light)
{
    vec3 x = max(light - 0.004, 0.0);
    return x * (6.2 * x + 0.5) / (x * (6.2 * x + 1.7) + 0.06);
}

void main()
{
#ifdef EXACT
    vec3 light = max(texelFetch(picture, ivec2(gl_FragCoord.xy), 0).rgb, 0.0); // far cheaper without a graphics card
#else
    vec3 light = max(texture(picture, place).rgb, 0.0);
#endif
#ifdef BLOOM
    light += texture(bloom, place).rgb * strengths.y;
#endif
    vec2 fromMiddle = (place - 0.5) * vec2(1.0, 0.9);
    float corner = dot(fromMiddle, fromMiddle);
    light *= strengths.x * (1.0 - tones.z * corner * (1.2 + corner));

    // Strong light is held back as a whole, so that it keeps its hue. Only the very brightest turns white.
    float peak = max(light.r, max(light.g, light.b)), above = max(peak - 0.8, 0.0);
    light *= (min(peak, 0.8) + above / (1.0 + 0.5 * above)) / max(peak, 0.0001);
    light += 0.3 * above * above / (12.0 + above * above);

    vec3 shown = Film(light);

    float grey = dot(shown, vec3(0.30, 0.59, 0.11));
    shown = mix(vec3(grey), shown, tones.y);
    shown = (shown - 0.42) * tones.x + 0.42;
    shown = shown * mix(vec3(1.0), highlightTint, grey) + shadowTint * (1.0 - grey);

    // A trace of noise hides the steps between display values in dark, smooth places.
    float noise = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
    color = vec4(shown + (noise - 0.5) / 255.0, 1.0);
}
