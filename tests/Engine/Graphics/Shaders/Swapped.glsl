#pragma shader Tests/Swapped
layout(std140) uniform Surface
{
    vec4 _Color;    // = 1 1 1 1 as picked
};

#ifdef FRAGMENT
void main()
{
    result = flatColor(_Color.bgra);
}
#endif
