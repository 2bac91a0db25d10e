// The contour of a body that stands out: three flat copies of it, each wider than the last, in front of the whole scene.
// The stencil spares what is seen of the body itself, so the first copy shows only where that is hidden: its silhouette.
#include "View.glsl"
#include "Record.glsl"

layout(location = 0) in vec3 position;
layout(location = 5) in vec3 outward;

flat out vec3 color;

const int Layers = 3; // as in MeshPass.Contours.cs
const vec3 Colors[Layers] = vec3[](vec3(0.1, 0.32, 0.8), vec3(1.55, 1.5, 1.4), vec3(0.003, 0.002, 0.008));
const float Widths[Layers] = float[](0.0005, 0.0068, 0.0135); // metres, one metre away
const float LeastPixels[Layers] = float[](0.3, 3.4, 6.4);

void main()
{
    int layer = gl_InstanceID % Layers;
    Place place = readPlace();
    vec3 worldPlace = toWorld(place, position);
    vec3 away = worldPlace - eye.xyz, sight = normalizeSafely(away);
    vec3 way = normalizeSafely(normalToWorld(place, outward));
    way -= sight * dot(way, sight);
    way /= max(length(way), 0.35); // grown across the picture only, so that it is evenly wide
    worldPlace += way * max(dot(away, forward.xyz), 0.1) * max(Widths[layer], forward.w * LeastPixels[layer]);
    color = Colors[layer];
    gl_Position = toPicture * vec4(worldPlace, 1.0);
    gl_Position.z = gl_Position.w * (-0.999 + 0.001 * float(layer));
}
