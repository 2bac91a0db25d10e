// The warning that an attack draws on the ground ahead of itself. It fills up until the blow falls.
#include "View.glsl"

in vec3 worldPlace;
in vec3 bodyPlace;
in vec2 picturePlace;
in vec4 color;
flat in vec3 bodyScale;
flat in vec4 warning; // progress, shape (0 circle, 1 line), detail, pattern
flat in float contrast;
out vec4 result;

const float Turn = 6.2831853;
const float Band = 0.15, Edge = 0.09; // metres

// 1 on a line of some width, with an edge as soft as a pixel.
float stroke(float away, float width, float pixel) { return clamp((width * 0.5 - abs(away)) / pixel + 0.5, 0.0, 1.0); }

// A wave of marks, 1 for the given part of each length.
float marks(float at, float part, float soft)
{
    float x = abs(fract(at) - 0.5) * 2.0;
    return clamp((part - x) / soft + 0.5, 0.0, 1.0);
}

// A crack in the ground: light from the depth between scorched edges.
vec4 crack(float across, float along, float progress, float detail, float time)
{
    float torn = 0.16 * sin(along * detail * 3.1 + across * 2.0) + 0.1 * sin(along * detail * 7.7 + 1.3);
    float away = abs(across + torn * (1.0 - across * across));
    float open = smoothstep(0.0, 0.12, progress * 1.15 - along) * smoothstep(0.0, 0.06, along) * (1.0 - smoothstep(0.9, 1.0, along));
    float hot = (1.0 - smoothstep(0.0, max(0.34 * open, 0.001), away)) * open; // equal edges are undefined
    float glow = (1.0 - away) * (1.0 - away) * open;
    float flicker = 0.85 + 0.15 * sin(time * 21.0 + along * 17.0);
    vec3 light = color.rgb * (glow * 0.7 + hot * 4.0) * flicker + hot * hot * vec3(1.0, 0.75, 0.4);
    return vec4(light, (1.0 - smoothstep(0.35, 1.0, away)) * open * 0.9) * color.a;
}

void main()
{
    float progress = warning.x, detail = max(warning.z, 1.0), time = eye.w;
    float pixel = max(forward.w * distance(worldPlace, eye.xyz), 0.002) * 1.3; // metres, a little more for the slant
    vec2 p = picturePlace * 2.0 - 1.0;
    if (contrast <= 0.0)
    {
        result = crack(p.x, picturePlace.y, progress, detail, time);
        return;
    }

    float rim;    // metres inward from the edge
    float filled; // metres behind the front that fills the shape
    float signs;  // what moves inside and tells where the blow goes
    float depth;  // 0 in the middle, 1 at the edge
    if (warning.y < 0.5)
    {
        float radius = bodyScale.x * 0.5, away = length(p);
        float angle = atan(p.y, p.x) / Turn;
        rim = (1.0 - away) * radius;
        filled = (progress - away) * radius;
        depth = away;
        // Teeth, by which a danger is told from a goal's smooth ring without any colours.
        float tooth = abs(fract(angle * detail * 3.0 + time * 0.35) * 2.0 - 1.0) * (0.2 + 0.08 * radius);
        signs = clamp((Band + Edge + tooth - rim) / pixel * 0.6 + 0.5, 0.0, 1.0);
    }
    else
    {
        float reach = bodyScale.x * 0.5;
        rim = (1.0 - abs(p.x)) * max(reach, 0.3); // or a narrow line would be all dark band
        float ends = min(picturePlace.y, 1.0 - picturePlace.y) * max(bodyScale.z, 2.0);
        rim = min(rim, ends);
        filled = (progress - picturePlace.y) * max(bodyScale.z, 2.0);
        depth = abs(p.x);
        // The stripes of a barrier, running toward the end. Arrow heads would look like a way to follow.
        signs = marks((bodyPlace.z + p.x * reach) * detail / 8.0 - time * 1.3, 0.4, pixel * 2.0)
            * clamp((rim - Band - Edge) / pixel, 0.0, 1.0);
    }
    if (rim < 0.0)
        discard;

    // Each kind of danger also has a pattern of its own, for players who cannot tell the colours apart.
    float hazard = 0.0;
    if (warning.w > 2.5)
        hazard = max(marks(worldPlace.x * 1.4, 0.14, pixel * 3.0), marks(worldPlace.z * 1.4, 0.14, pixel * 3.0));
    else if (warning.w > 1.5)
        hazard = marks((worldPlace.x + worldPlace.z) * 1.1 - time * 0.6, 0.3, pixel * 2.4);
    else if (warning.w > 0.5)
        hazard = marks(depth * 3.0 - time * 0.8, 0.2, pixel * 2.0);

    float reached = clamp(filled / pixel + 0.5, 0.0, 1.0);
    float front = exp(-max(filled, 0.0) * 7.0) * reached * step(0.001, progress) * step(progress, 0.999);
    float late = smoothstep(0.78, 1.0, progress);
    float beat = 1.0 + 0.45 * late * sin(time * 34.0);

    // From outside: a dark band, a bright edge, and a fill that shades the floor more than it paints it. Dark beside
    // bright reads on a floor of any colour and without any colours, and whoever stands inside stays brighter than it.
    float band = clamp((Band - rim) / pixel + 0.5, 0.0, 1.0);
    float edge = stroke(rim - Band - Edge * 0.5, Edge, pixel);
    float halo = exp(-max(rim - Band - Edge, 0.0) * 5.0);
    float fill = 0.01 + 0.06 * halo + reached * (0.025 + 0.06 * depth * depth) + signs + hazard * 0.06 + front * 0.9;
    fill /= 0.7 + 1.6 * dot(color.rgb, vec3(0.3, 0.59, 0.11)); // a light colour must not fill more than a dark one
    float white = 0.07 * signs + 0.1 * front; // red alone is no lighter than the floor to who sees no colours
    vec3 light = mix((color.rgb * fill + white) * (1.0 - band), color.rgb * 1.7 + 0.4, edge) * beat;
    float cover = max(0.5 + 0.15 * reached, max(band * 0.9 * contrast, edge));
    result = vec4(light, cover) * color.a * min(rim / pixel, 1.0);
}
