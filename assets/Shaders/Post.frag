in vec2 place;
out vec4 result;

uniform sampler2D picture;

void main()
{
    vec3 light = texture(picture, place).rgb;
    vec3 mapped = (light * (2.51 * light + 0.03)) / (light * (2.43 * light + 0.59) + 0.14);
    result = vec4(pow(clamp(mapped, 0.0, 1.0), vec3(1.0 / 2.2)), 1.0);
}
