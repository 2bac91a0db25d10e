// A soft dark patch where a body stands, on a disc or a square.
#include "View.glsl"

in vec3 worldNormal;
in vec2 picturePlace;
in vec4 color;
flat in vec4 emission;
out vec4 result;

void main()
{
    float away = clamp(length(picturePlace * 2.0 - 1.0), 0.0, 1.0);
    float dark = (1.0 - away) * (1.0 - away) * (1.0 + 2.0 * away);
    dark *= step(0.5, abs(worldNormal.y)); // the disc has a rim of its own
    result = vec4(0.0, 0.0, 0.0, dark * color.a * emission.a);
}
