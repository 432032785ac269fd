#pragma shader Brenk/CarTexturesShader trim
#pragma shader Brenk/CarTexturesInterior trim interior
// Trim, lamps and plates from one picture. The emission map says which spots belong to which lamp:
// red the reversing light, green the brakes, blue the low beam. Alpha: how much of the brakes' light burns along with that, and how much
// the glass before a beam colours it.
layout(std140) uniform Surface
{
    vec4 _Color;          // = 1 1 1 1
    vec4 _MainTex_ST;     // = 1 1 0 0
    vec4 _ReverseColor;   // = 1 0.98 0.92 1
    vec4 _BrakeColor;     // = 1 0.05 0.03 1
    vec4 _BeamColor;      // = 1 0.95 0.85 1
    float _EmissMask1;    // = 0    reversing light
    float _EmissMask2;    // = 0    brakes
    float _EmissMask3;    // = 0    low beam
    float _Metallic;      // = 0
    float _Smoothness;    // = 0.6
};
uniform sampler2D _MainTex;
uniform sampler2D _EmissionMap;
uniform sampler2D _MetallicGlossMap;

#ifdef FRAGMENT
void main()
{
    vec3 base = _Color.rgb * tint.rgb;
#ifdef HAS_MainTex
    base *= toLinear(texture(_MainTex, uv).rgb);
#endif
    Surface3 s = Surface3(base, faceNormal(), _Metallic, 1.0 - _Smoothness, 1.0);
#ifdef HAS_MetallicGlossMap
    vec4 gloss = texture(_MetallicGlossMap, uv);
    s.metal = gloss.r;
    s.roughness = 1.0 - gloss.a;
#endif
    // Chrome flashes white, but is no lamp: its glare would hide the plate below it.
    vec3 light = min(shine(s, normalize(eye.xyz - place), sunlight()), 2.3);
#if defined(INTERIOR) && DETAIL == 0
    light += 0.035 * fill(s.normal); // for what it would mirror
#endif
#ifdef HAS_EmissionMap
    vec4 lampMask = texture(_EmissionMap, uv);
    vec3 glass = base / max(max(base.r, max(base.g, base.b)), 0.01);
    light += 4.0 * (_ReverseColor.rgb * lampMask.r * _EmissMask1 + _BrakeColor.rgb * lampMask.g * max(_EmissMask2, lampMask.a * _EmissMask3)
        + _BeamColor.rgb * mix(vec3(1.0), glass * glass, lampMask.a) * lampMask.b * _EmissMask3);
#endif
    result = lit(light, 1.0);
}
#endif
