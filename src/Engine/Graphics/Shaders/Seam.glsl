#pragma shader Brenk/CarShaders/CarSeams alpha decal twosided ribbon
// The gap between two panels, and their rounded edges that catch the light. A corner's normal points across the line; uv.y is the
// ribbon's width, uv.x the surface's turn around the normal, 16 more at the ribbon's outer edge. From far away the ribbon grows and
// fades instead of breaking into dots.
layout(std140) uniform Surface
{
    vec4 _Color;     // = 0.012 0.012 0.014 1
    float _Core;     // = 0.26      share of the ribbon that is the gap itself
    float _Shine;    // = 0.25      how much its edges show of the light
};

#ifdef FRAGMENT
void main()
{
    // Samples at the ribbon's rim lie a little outside of it, where "edge" would be less than nothing, and glow.
    float at = clamp(uv.x, 0.0, 1.0);
    float gap = 1.0 - smoothstep(_Core * 0.7, _Core * 1.3, at);
    // Only from near is there room for it.
    float edge = (1.0 - at) * _Shine * (1.0 - gap) * smoothstep(0.6, 1.0, uv.y);
    // The edge bends down into the gap: one side of a line looks at the sky, the other at the ground.
    vec3 light = fill(normal) * 0.8 + sunColor.rgb * (max(dot(normal, sunDirection.xyz), 0.0) * sunlight() * 0.5);
    float cover = gap * _Color.a + edge;
    result = lit((_Color.rgb * gap + light * edge) / max(cover, 0.001), cover * uv.y * tint.a);
}
#endif
