#include "View.glsl"

in vec3 ray;
out vec4 result;

uniform samplerCube painting;

void main()
{
    vec3 value = texture(painting, ray).rgb;
    vec3 square = value * value;
    vec3 light = square * (1.0 + 3.0 * square * square * square); // as the painter stored it
#if LOOK > 0
    // The rift breathes: its light swells and sinks, wandering downward.
    vec3 d = normalize(ray);
    float bright = dot(light, vec3(0.3, 0.4, 0.3));
    light *= 1.0 + 0.35 * smoothstep(0.05, 0.6, bright) * sin(eye.w * 1.1 + d.y * 14.0 + sin(d.x * 9.0 + eye.w * 0.4));
    float height = d.y + 0.1;
#else
    float height = ray.y * inversesqrt(dot(ray, ray)) + 0.1;
#endif
    // The rift shares the temple's mood: it dims in defeat, and takes on some of the colour of a fight.
    light *= mix(vec3(1.0), min(ambient.rgb / vec3(0.047, 0.059, 0.119), 1.8), 0.6);
    // Far below the horizon's height lies the mist that the scenery sinks into.
    float mist = fog.w * 0.5 / (1.0 + height * height * 45.0);
    float burns = min(light.g * 1.6, 0.8); // strong light shines through
    result = vec4(mix(light, fog.rgb, mist * (1.0 - burns)), 1.0);
}
