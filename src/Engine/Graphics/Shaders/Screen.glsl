#pragma shader Screen baked
#pragma shader Screen/Logo baked logo
// A wall of lamps that shows pictures: one drifts behind another, or a single one wanders over it from edge to edge.
layout(std140) uniform Surface
{
    vec4 _Color;            // = 1 1 1 1
    vec4 _LogoPosition;     // = 0.5 0.5 0 0    its middle, in the screen's units
    vec4 _LogoScale;        // = 0.5 0.5 2 1    its size, and that of the screen
    float _BackHOffset;     // = 0
    float _ScrollHOffset;   // = 0
    float _Lamps;           // = 120            rows of lamps
};
uniform sampler2D _BackTex;
uniform sampler2D _ScrollTex;

#ifdef FRAGMENT
void main()
{
    vec3 shown = mix(vec3(0.03, 0.04, 0.12), vec3(0.1, 0.02, 0.09), uv.y);
#ifdef HAS_BackTex
    shown = toLinear(texture(_BackTex, uv + vec2(_BackHOffset, 0.0)).rgb);
#endif
#ifdef HAS_ScrollTex
#ifdef LOGO
    vec2 at = (vec2(uv.x, 1.0 - uv.y) * _LogoScale.zw - _LogoPosition.xy) / _LogoScale.xy + 0.5;
    vec4 front = texture(_ScrollTex, clamp(vec2(at.x, 1.0 - at.y), 0.0, 1.0));
    front.a *= step(abs(at.x - 0.5), 0.5) * step(abs(at.y - 0.5), 0.5);
    shown = mix(shown, _Color.rgb, front.a);
#else
    vec4 front = texture(_ScrollTex, uv + vec2(_ScrollHOffset, 0.0));
    shown = mix(shown, toLinear(front.rgb), front.a);
#endif
#endif
    // From near by one sees the single lamps.
    vec2 lamp = uv * vec2(_Lamps * 2.0, _Lamps);
    float near = 1.0 - smoothstep(0.15, 0.5, fwidth(lamp.y));
    vec2 off = fract(lamp) - 0.5;
    shown *= mix(1.0, 1.5 * smoothstep(0.5, 0.2, length(off)), near * 0.7);
    result = lit(shown * mix(0.9, 1.5, night.x) + vec3(0.004), 1.0);
}
#endif
