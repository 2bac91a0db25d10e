// The back of a body, grown a little: what stays visible around it is its outline.
#include "View.glsl"
#include "Record.glsl"

layout(location = 0) in vec3 position;
layout(location = 3) in vec4 tint;
layout(location = 5) in vec3 outward;

out vec3 worldPlace;
out vec4 color;
flat out vec4 emission; // how much of the body is shown
flat out vec4 relief; // near fade

void main()
{
    Place place = readPlace();
    vec4 base = recordRow(3), widths = recordRow(7), fades = recordRow(8);
    worldPlace = toWorld(place, position);
    vec3 way = normalizeSafely(normalToWorld(place, outward));
    // At least a pixel and a half, at most three: far bodies keep their line, near ones get no thick one.
    float pixel = forward.w * max(dot(worldPlace - eye.xyz, forward.xyz), 0.1);
    worldPlace += way * clamp(widths.w, pixel * 1.5, pixel * 3.0);
    color = vec4(toLinear(base.rgb * tint.rgb) * 0.07 + vec3(0.002, 0.001, 0.005), 1.0);
    emission = vec4(0.0, 0.0, 0.0, fades.x);
    relief = vec4(0.0, 0.0, 0.0, fades.y);
    gl_Position = toPicture * vec4(worldPlace, 1.0);
}
