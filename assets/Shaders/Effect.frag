in vec3 place;
in vec4 color;
flat in int shape;
out vec4 result;

void main()
{
    float shown;
    float heat = 0.0; // of the middle, which shines whiter than the rest
    if (shape == 0) // line
    {
        float inside = 1.0 - abs(place.x);
        shown = clamp(inside * place.z, 0.0, 1.0);
        heat = inside * inside;
    }
    else
    {
        float away = length(place.xy);
        if (shape == 1) // glow
        {
            shown = max(1.0 - away, 0.0);
            shown *= shown;
            heat = shown * shown;
        }
        else if (shape == 2) // disc
            shown = clamp((1.0 - away) * place.z, 0.0, 1.0);
        else if (shape == 3) // ring
            shown = clamp((0.12 - abs(away - 0.88)) * place.z, 0.0, 1.0);
        else if (shape == 4) // smoke
        {
            float ragged = sin(place.x * 3.1 + 1.7 * sin(place.y * 2.3 + 0.8)) * sin(place.y * 3.7 + 1.5 * sin(place.x * 2.9));
            shown = smoothstep(1.0, 0.05, away * (1.15 + 0.15 * ragged));
            shown *= 0.75 + 0.25 * ragged;
        }
        else if (shape == 5) // spark
        {
            vec2 arm = abs(place.xy);
            shown = max(1.0 - away, 0.0) * (0.04 / (arm.x * arm.y * 6.0 + 0.04));
            heat = shown * shown;
        }
        else // wave
        {
            float rise = place.x * place.x;
            shown = rise * (0.25 + 0.75 * rise * rise) * clamp((1.0 - place.x) * place.z, 0.0, 1.0);
            heat = rise * rise * rise;
        }
    }
    result = color * shown;
    float glow = clamp(max(color.r, max(color.g, color.b)) - color.a, 0.0, 1.0);
    result.rgb += dot(result.rgb, vec3(0.3, 0.5, 0.2)) * heat * glow * 0.5;
}
