#pragma shader Brenk/CarShaders/CarSeams multiply decal twosided ribbon
// The dark line between two panels. A corner's normal points across the line; uv.y is the ribbon's width, uv.x the surface's
// turn around the normal, 16 more at the ribbon's outer edge. From far away the ribbon grows and fades instead of breaking into dots.
layout(std140) uniform Surface
{
    vec4 _Color;     // = 0.07 0.07 0.08 1 as picked
    float _Core;     // = 0.34      share of the ribbon that is the gap itself
    float _Shade;    // = 0.3       how much its rounded edges darken
};

#ifdef FRAGMENT
void main()
{
    float at = uv.x;
    float line = 1.0 - smoothstep(_Core * 0.6, _Core * 1.3, at);
    float soft = (1.0 - at) * (1.0 - at) * _Shade;
    result = flatColor(vec4(_Color.rgb, max(line, soft) * uv.y * tint.a));
}
#endif
