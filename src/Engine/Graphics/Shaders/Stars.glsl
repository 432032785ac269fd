#pragma shader Stars add twosided
layout(std140) uniform Surface
{
    vec4 _Color;    // = 1 1 1 1
};

#ifdef FRAGMENT
// Beyond all haze, so no air dims it.
void main()
{
    float light = max(1.0 - dot(uv, uv), 0.0);
    result = shown(_Color.rgb * tint.rgb * light * light, 1.0);
}
#endif
