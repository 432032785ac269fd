#pragma shader Cabin/SweptBar cutout swept
#pragma shader Cabin/TwinBars cutout
// Lights of an instrument: a curve that climbs from left to right, or two rows, one above the other.
layout(std140) uniform Surface
{
    vec4 _Color;                // = 1 1 1 1 as picked
    vec4 _OtherColor;           // = 1 1 1 1 as picked
    float _FillAmount;          // = 0
    float _TopBarProgress;      // = 0
    float _BottomBarProgress;   // = 0
    float _Steps;               // = 45
};

#ifdef FRAGMENT
void main()
{
    float at = uv.x, up = 1.0 - uv.y;
    float inStep = fract(at * _Steps);
    if (inStep < 0.12 || inStep > 0.88) discard;
    float middle = (floor(at * _Steps) + 0.5) / _Steps;
#ifdef SWEPT
    float foot = 0.62 * pow(middle, 0.55) - 0.02, head = foot + 0.2 + 0.18 * middle;
    if (up < foot || up > head) discard;
    vec4 color = mix(_Color, vec4(1.0, 0.01, 0.03, 1.0), step(0.8, middle));
    float lit = step(middle, _FillAmount);
#else
    if (abs(up - 0.5) < 0.08) discard;
    vec4 color = up > 0.5 ? _OtherColor : _Color;
    float lit = step(middle, up > 0.5 ? _TopBarProgress : _BottomBarProgress);
#endif
    result = flatColor(vec4(color.rgb * mix(0.07, 1.0, lit), 1.0));
}
#endif
