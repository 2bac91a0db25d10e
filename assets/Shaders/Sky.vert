// One triangle at the far plane, with the ray through each pixel.
uniform vec3 corner, across, upward; // rays to the lower left corner, and from there along both sides

out vec3 ray;

void main()
{
    vec2 place = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    ray = corner + across * place.x + upward * place.y;
    gl_Position = vec4(place * 2.0 - 1.0, 1.0, 1.0);
}
