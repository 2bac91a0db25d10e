in vec3 place;
in vec4 color;
flat in int shape;
out vec4 result;

const float InkPixels = 2.0; // as in Ribbon.cs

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
    else if (shape == 8) // streak
    {
        float along = clamp(place.y, 0.0, 1.0), inside = 1.0 - abs(place.x);
        float strands = mix(0.5 + 0.5 * sin(place.x * 9.0 + along * 5.0), 1.0, along * along);
        shown = along * along * along * strands * smoothstep(0.0, 0.8, inside - smoothstep(0.8, 1.0, along) * 0.85);
        heat = shown;
    }
    else if (shape == 9) // inked
    {
        float pixels = (1.0 - abs(place.x)) * place.z;
        vec3 hue = color.rgb * color.rgb / max(max(color.r, max(color.g, color.b)), 0.001); // deeper, as the display pales it
        hue /= max(max(hue.r, max(hue.g, hue.b)), 1.0);
        result = vec4(hue * clamp(pixels - InkPixels, 0.0, 1.0), color.a) * clamp(pixels, 0.0, 1.0);
        return;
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
            shown = 1.0 - smoothstep(0.05, 1.0, away * (1.15 + 0.15 * ragged));
            shown *= 0.75 + 0.25 * ragged;
        }
        else if (shape == 5) // spark
        {
            vec2 arm = abs(place.xy);
            shown = max(1.0 - away, 0.0) * (0.04 / (arm.x * arm.y * 6.0 + 0.04));
            heat = shown * shown;
        }
        else if (shape == 6) // wave
        {
            // Rays of uneven length trail the front, so that it reads as a blast and not as a drawn circle.
            float angle = place.y * 6.2831853;
            float rays = 0.5 + 0.3 * sin(angle * 23.0 + 2.0 * sin(angle * 7.0)) + 0.2 * sin(angle * 51.0);
            float rise = clamp((place.x - 0.55 * rays) / (1.0 - 0.55 * rays), 0.0, 1.0);
            shown = rise * rise * (0.45 + 0.55 * rise) * clamp((1.0 - place.x) * min(place.z, 14.0), 0.0, 1.0);
            heat = rise * rise * rise;
        }
        else // blade
        {
            float streaks = 0.5 + 0.5 * sin(place.x * 21.0 + place.y * 2.0);
            shown = smoothstep(0.0, 0.45, place.x - 0.3 * streaks * (1.0 - place.y)) * clamp((1.0 - place.x) * place.z, 0.0, 1.0);
            float core = smoothstep(0.6, 0.72, place.x) * (1.0 - smoothstep(0.88, 0.97, place.x));
            result = vec4(mix(color.rgb * (0.1 + 0.3 * place.x), vec3(0.5 * max(color.r, max(color.g, color.b))), core), color.a) * shown;
            return;
        }
    }
    result = color * shown;
    float glow = clamp(max(color.r, max(color.g, color.b)) - color.a, 0.0, 1.0);
    result.rgb += dot(result.rgb, vec3(0.3, 0.5, 0.2)) * heat * glow * 0.5;
}
