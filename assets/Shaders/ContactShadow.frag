#include "View.glsl"
#include "Surface.glsl"

out vec4 result;

void main()
{
    float away = length(picturePlace * 2.0 - 1.0);
    float dark = smoothstep(1.0, 0.1, away);
    result = vec4(0.0, 0.0, 0.0, dark * color.a);
}
