#pragma shader Unlit
#pragma shader Unlit/Color
#pragma shader Unlit/Texture
#pragma shader Unlit/Transparent alpha twosided
#pragma shader Unlit/Additive add twosided
#pragma shader Unlit/Multiply multiply twosided
#pragma shader Unlit/Cutout cutout
layout(std140) uniform Surface
{
    vec4 _Color;        // = 1 1 1 1 as picked
    vec4 _MainTex_ST;   // = 1 1 0 0
    float _Cutoff;      // = 0.5
};
uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main()
{
    vec4 base = _Color * tint;
#ifdef HAS_MainTex
    base *= texture(_MainTex, uv);
#endif
#ifdef CUTOUT
    if (base.a < _Cutoff) discard;
#endif
    result = flatColor(base);
}
#endif
