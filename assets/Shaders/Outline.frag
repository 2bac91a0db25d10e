#include "View.glsl"

flat in vec4 color;
flat in vec4 emission;
flat in float nearFade;
in vec3 worldPlace;
out vec4 result;

void main()
{
    result = vec4(withFog(color.rgb, worldPlace), 1.0);
}
