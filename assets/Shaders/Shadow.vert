#include "View.glsl"
#include "Record.glsl"

layout(location = 0) in vec3 position;

void main()
{
    vec4 seen = toShadow * vec4(toWorld(readPlace(), position), 1.0);
    gl_Position = vec4(seen.xyz * 2.0 - 1.0, 1.0);
}
