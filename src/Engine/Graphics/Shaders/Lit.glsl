#pragma shader Lit
#pragma shader Standard
#pragma shader Mobile/Diffuse
#pragma shader Lit/Cutout cutout
#pragma shader Lit/Transparent alpha
#pragma shader Lit/TwoSided twosided
layout(std140) uniform Surface
{
    vec4 _Color;           // = 1 1 1 1
    vec4 _EmissionColor;   // = 0 0 0 1
    vec4 _MainTex_ST;      // = 1 1 0 0
    float _Metallic;       // = 0
    float _Smoothness;     // = 0.2
    float _BumpScale;      // = 1
    float _Cutoff;         // = 0.5
    float _ByNight;        // = 0      1 lets the emission follow the darkness: windows, signs
};
uniform sampler2D _MainTex;
uniform sampler2D _BumpMap;
uniform sampler2D _MetallicGlossMap;   // red: metal, alpha: smoothness
uniform sampler2D _EmissionMap;

#ifdef FRAGMENT
#ifdef HAS_BumpMap
in vec4 tangent;
vec3 bumped(vec3 n)
{
    vec3 t = normalize(tangent.xyz - n * dot(n, tangent.xyz));
    vec2 bump = (texture(_BumpMap, uv).xy * 2.0 - 1.0) * _BumpScale;
    return normalize(n + t * bump.x + cross(n, t) * (bump.y * tangent.w));
}
#endif

void main()
{
    vec4 base = _Color * tint;
#ifdef HAS_MainTex
    vec4 picture = texture(_MainTex, uv);
    base *= vec4(toLinear(picture.rgb), picture.a);
#endif
#ifdef CUTOUT
    if (base.a < _Cutoff) discard;
#endif
    Surface3 s;
    s.color = base.rgb;
    s.metal = _Metallic;
    s.roughness = 1.0 - _Smoothness;
    s.shade = 1.0;
#ifdef HAS_MetallicGlossMap
    vec4 gloss = texture(_MetallicGlossMap, uv);
    s.metal = gloss.r;
    s.roughness = 1.0 - gloss.a * _Smoothness;
#endif
    s.normal = faceNormal();
#ifdef HAS_BumpMap
    s.normal = bumped(s.normal);
#endif
    vec3 light = shine(s, normalize(eye.xyz - place), sunlight());
    vec3 glow = _EmissionColor.rgb * mix(1.0, night.x, _ByNight);
#ifdef HAS_EmissionMap
    glow *= toLinear(texture(_EmissionMap, uv).rgb);
#endif
    light += glow;
    result = lit(light, base.a);
}
#endif
