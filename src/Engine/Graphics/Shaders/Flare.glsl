#pragma shader Flare add over twosided
// A hot core, a soft halo and a few faint rays.
layout(std140) uniform Surface
{
    vec4 _Color;    // = 1 1 1 1 as picked
};

#ifdef FRAGMENT
void main()
{
    vec2 p = uv * 2.0 - 1.0;
    float far = length(p);
    float fade = max(1.0 - far, 0.0);
    float halo = fade * fade * fade * 0.5;
    float core = 0.02 / (far * far + 0.02) * fade;
    float streak = max(1.0 - abs(p.y) * 22.0, 0.0) * fade * fade * 0.45;
    float light = halo + streak;
    vec4 color = _Color * tint;
    result = flatColor(vec4(color.rgb * light + mix(color.rgb, vec3(1.0), 0.7) * core, color.a));
}
#endif
