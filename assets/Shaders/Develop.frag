// From the light of the scene to the colours of the display, in one step.
in vec2 place;
out vec4 color;

uniform sampler2D picture;
uniform sampler2D bloom;
uniform vec2 strengths; // exposure factor, bloom
uniform vec4 tones;     // contrast, saturation, vignette, width over height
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
    vec3 light = texture(picture, place).rgb;
#ifdef BLOOM
    light += texture(bloom, place).rgb * strengths.y;
#endif
    vec2 fromMiddle = (place - 0.5) * vec2(1.0, 0.9);
    float corner = dot(fromMiddle, fromMiddle);
    light *= strengths.x * (1.0 - tones.z * corner * (1.2 + corner));

#ifdef FINE
    // Very bright colours turn toward white, as on film, instead of clipping to a flat hue.
    float peak = max(light.r, max(light.g, light.b));
    light = mix(light, vec3(peak), 0.55 * smoothstep(1.2, 9.0, peak));
#endif
    vec3 shown = Film(light);

    float grey = dot(shown, vec3(0.30, 0.59, 0.11));
    shown = mix(vec3(grey), shown, tones.y);
    shown = (shown - 0.42) * tones.x + 0.42;
    shown = shown * mix(vec3(1.0), highlightTint, grey) + shadowTint * (1.0 - grey);

    // A trace of noise hides the steps between display values in dark, smooth places.
    float noise = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
    color = vec4(shown + (noise - 0.5) / 255.0, 1.0);
}
