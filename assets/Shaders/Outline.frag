#include "View.glsl"
#include "Fade.glsl"

out vec4 result;

void main()
{
    dissolve();
    result = vec4(withFog(color.rgb, worldPlace), 1.0);
}
