#pragma shader Custom/OutlineOccluder
#pragma shader Outline alpha grown backs
#pragma shader Outline/OverAll alpha grown backs over
// An outline is the thing itself, grown by some pixels and seen from inside. The occluder draws where outlines must
// not show into a picture of their own, "_CarOutlineMask".
layout(std140) uniform Surface
{
    vec4 _Color;                    // = 1 1 1 1 as picked
    float _Width;                   // = 3      in pixels
    float _CarOutlineMaskAmount;    // = 0
};
uniform sampler2D _CarOutlineMask;

#ifdef FRAGMENT
void main()
{
#if defined(GROWN) && defined(HAS_CarOutlineMask)
    vec2 spot = gl_FragCoord.xy * screen.xy;
    if (screen.z < 0.5) spot.y = 1.0 - spot.y;
    if (texture(_CarOutlineMask, spot).r * _CarOutlineMaskAmount > 0.5) discard;
#endif
    result = flatColor(_Color * tint);
}
#endif
