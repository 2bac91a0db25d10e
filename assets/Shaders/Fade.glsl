// How bodies disappear, their outlines with them.

in vec3 worldPlace;
in vec4 color;
flat in vec4 emission; // and how much of the body is shown
flat in vec4 relief; // relief, frequency, highlight compression, near fade

// Fading bodies stay solid: a fixed pattern leaves out some of their pixels.
void dissolve()
{
#ifdef DITHERS
    const float pattern[16] = float[](0.03, 0.53, 0.16, 0.66, 0.78, 0.28, 0.91, 0.41, 0.22, 0.72, 0.09, 0.59, 0.97, 0.47, 0.84, 0.34);
    ivec2 pixel = ivec2(gl_FragCoord.xy) & 3;
    float shown = emission.a;
    if (relief.w > 0.0)
        shown *= clamp(distance(worldPlace, eye.xyz) / relief.w * 1.6 - 0.6, 0.0, 1.0);
    if (shown <= pattern[pixel.y * 4 + pixel.x])
        discard;
#endif
}
