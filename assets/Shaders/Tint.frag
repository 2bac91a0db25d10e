#include "View.glsl"
#include "Surface.glsl"

out vec4 result;

void main()
{
    dissolve();
    vec3 n = normalize(worldNormal);
    result = vec4(color.rgb * (ambient.rgb + directLight(n)) + emission.rgb, 1.0);
    result.rgb = withFog(result.rgb, worldPlace);
}
