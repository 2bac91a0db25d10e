// Lines, trails and particles. EffectVertex.cs holds what comes in.
#include "View.glsl"

layout(location = 0) in vec3 position;
layout(location = 1) in vec4 piece; // place in the piece, pixels from its middle to its edge, shape
layout(location = 2) in vec4 tint;  // multiplied by its alpha already

out vec3 place; // and the pixels
out vec4 color;
flat out int shape;

void main()
{
    place = piece.xyz;
    shape = int(piece.w);
    float hidden = clamp(distance(position, eye.xyz) * fogRange.x + fogRange.y, 0.0, 1.0) * fog.w;
    color = vec4(mix(tint.rgb, fog.rgb * tint.a, hidden), tint.a * (1.0 - hidden * 0.5));
    gl_Position = toPicture * vec4(position, 1.0);
}
