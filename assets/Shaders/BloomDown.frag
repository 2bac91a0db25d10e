// Halves or quarters a picture. The first step keeps only what is bright enough to spill over.
in vec2 place;
out vec4 color;

uniform sampler2D picture;
uniform vec2 texel; // of the picture that is read
uniform float threshold;

vec3 At(float x, float y) { return texture(picture, place + texel * vec2(x, y)).rgb; }

void main()
{
    vec3 light = (At(-1.0, -1.0) + At(1.0, -1.0) + At(-1.0, 1.0) + At(1.0, 1.0)) * 0.25;
#ifdef FINE
    // A wider, softer foot, so that small lights don't flicker while they move.
    light = light * 0.5 + (At(-2.0, 0.0) + At(2.0, 0.0) + At(0.0, -2.0) + At(0.0, 2.0)) * 0.09375 + At(0.0, 0.0) * 0.125;
#endif
#ifdef FIRST
    light = max(light, 0.0);
    float peak = max(light.r, max(light.g, light.b));
    float over = max(peak - threshold, 0.0);
    light *= min(over / max(peak, 0.0001), 8.0 / max(peak, 0.0001));
#endif
    color = vec4(light, 1.0);
}
