// Signs that must outshine the scenery under any light.
#include "View.glsl"
#include "Fade.glsl"

in vec3 worldNormal;
out vec4 result;

void main()
{
    dissolve();
    // Half the colour is bright already, and the whole of it blooms.
    vec3 light = color.rgb * 9.0 / (1.0 + 1.9 * max(color.r, max(color.g, color.b)));
    float facing = clamp(dot(normalize(worldNormal), normalize(eye.xyz - worldPlace)) * 1.6, 0.0, 1.0);
    result = vec4(light * (0.35 + 0.65 * facing * facing), 1.0);
}
