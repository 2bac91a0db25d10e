// The back of a body, grown a little: what stays visible around it is its outline.
#include "View.glsl"
#include "Record.glsl"

layout(location = 0) in vec3 position;
layout(location = 5) in vec3 outward;

out vec3 worldPlace;
out vec4 color;
flat out vec4 emission; // how much of the body is shown
flat out vec4 relief; // near fade

const float FightDistance = 9.0; // metres at which an outline is as wide as its material says

void main()
{
    Place place = readPlace();
    vec4 widths = recordRow(7), fades = recordRow(8);
    worldPlace = toWorld(place, position);
    vec3 way = normalizeSafely(normalToWorld(place, outward));
    // One ink and one width in the picture for near and far bodies, within what its pixels can show.
    float depth = max(dot(worldPlace - eye.xyz, forward.xyz), 0.1);
    worldPlace += way * depth * clamp(widths.w / FightDistance, forward.w * 1.3, forward.w * 3.0);
#ifdef HALO
    color = vec4(toLight(recordRow(3).rgb) * 0.75, 1.0);
#else
    color = vec4(0.003, 0.002, 0.008, 1.0);
#endif
    emission = vec4(0.0, 0.0, 0.0, fades.x);
    relief = vec4(0.0, 0.0, 0.0, fades.y);
    gl_Position = toPicture * vec4(worldPlace, 1.0);
}
