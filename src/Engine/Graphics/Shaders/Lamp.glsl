#pragma shader Lamp baked
// A lamp's glass: glows by its strength, and stays a coloured piece of glass when it is off.
layout(std140) uniform Surface
{
    vec4 _Color;            // = 0.9 0.9 0.9 1
    vec4 _EmissionColor;    // = 1 0.95 0.85 1
    vec4 _MainTex_ST;       // = 1 1 0 0
    float _Intensity;       // = 0
    float _ByNight;         // = 0    1 lights it as the sky gets dark, without anybody switching
    float _Smoothness;      // = 0.9
};
uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main()
{
    vec3 base = _Color.rgb * tint.rgb;
#ifdef HAS_MainTex
    base *= toLinear(texture(_MainTex, uv).rgb);
#endif
    Surface3 s = Surface3(base * 0.6, faceNormal(), 0.0, 1.0 - _Smoothness, 1.0);
    vec3 view = normalize(eye.xyz - place);
    vec3 light = shine(s, view, sunlight());
    // Whiter where the bulb is seen through the glass.
    float core = max(dot(s.normal, view), 0.0);
    float on = _Intensity + _ByNight * night.x;
    light += on * (_EmissionColor.rgb * base * 3.0 + core * core * core * core * 0.8 * _EmissionColor.rgb);
    result = lit(light, 1.0);
}
#endif
