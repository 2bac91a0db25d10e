// What every shader may ask of the view being drawn. ViewBlock.cs fills it.

struct Light
{
    vec4 position; // and 1 / (range * range), or 0 for light from everywhere
    vec4 color; // and the factor of a spot's cone
    vec4 direction; // toward the light, and the offset of a spot's cone
};

layout(std140) uniform View
{
    mat4 toPicture;
    mat4 toShadow; // to the map that the scene shows
    mat4 toSun; // to the picture that becomes the map
    vec4 eye; // and game time
    vec4 forward; // and metres a pixel covers, one metre away
    vec4 ambient; // and how many lights there are
    vec4 fog; // and whether there is any
    vec4 fogRange; // factor and offset on the distance, strength of shadows, metres of a shadow texel
    vec4 sun; // softness of its shadows, how many lights shine from far away; those come first
    vec4 stone; // the light on stone, and 1 / the radius at which the floor has grown dark
    Light lights[64];
};

// The game states colours as a display shows them; light adds up in linear ones.
vec3 toLinear(vec3 color)
{
    return color * (color * (color * 0.305306011 + 0.682171111) + 0.012522878);
}

// Light is stated as a colour times a strength. The colour is one of a display, the strength counts as it stands.
vec3 toLight(vec3 color)
{
    float strength = max(max(color.r, max(color.g, color.b)), 0.00001);
    return toLinear(color / strength) * strength;
}

vec3 withFog(vec3 color, vec3 place)
{
    float amount = clamp(distance(place, eye.xyz) * fogRange.x + fogRange.y, 0.0, 1.0) * fog.w;
    return mix(color, fog.rgb, amount);
}
