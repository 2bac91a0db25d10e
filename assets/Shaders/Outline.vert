#include "View.glsl"
#include "Record.glsl"

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;

flat out vec4 color;
flat out vec4 emission;
flat out float nearFade;
out vec3 worldPlace;

void main()
{
    Place place = readPlace();
    worldPlace = toWorld(place, position);
    vec3 n = normalize(normalToWorld(place, normal));
    float width = recordRow(7).w;
    worldPlace += n * width;
    vec4 base = recordRow(3), fades = recordRow(8);
    color = vec4(toLinear(base.rgb) * 0.08, 1.0);
    emission = vec4(0.0, 0.0, 0.0, fades.x);
    nearFade = fades.y;
    gl_Position = toPicture * vec4(worldPlace, 1.0);
}
