// Spreads a smaller picture over a larger one, which it is added to.
in vec2 place;
out vec4 color;

uniform sampler2D picture;
uniform vec2 texel; // of the picture that is read
uniform float scatter;

vec3 At(float x, float y) { return texture(picture, place + texel * vec2(x, y)).rgb; }

void main()
{
#ifdef FINE
    vec3 light = At(0.0, 0.0) * 4.0
        + (At(-1.0, 0.0) + At(1.0, 0.0) + At(0.0, -1.0) + At(0.0, 1.0)) * 2.0
        + At(-1.0, -1.0) + At(1.0, -1.0) + At(-1.0, 1.0) + At(1.0, 1.0);
    color = vec4(light * (scatter / 16.0), 1.0);
#else
    vec3 light = At(-0.5, -0.5) + At(0.5, -0.5) + At(-0.5, 0.5) + At(0.5, 0.5);
    color = vec4(light * (scatter / 4.0), 1.0);
#endif
}
