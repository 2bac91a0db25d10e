#include "View.glsl"
#include "Record.glsl"

layout(location = 0) in vec3 position;

void main()
{
    gl_Position = toSun * vec4(toWorld(readPlace(), position), 1.0);
}
