// Only the distance counts; holes in leaves and fences stay holes.
in vec2 uv;
void main()
{
#ifdef CUTOUT
#ifdef HAS_MainTex
    if (texture(_MainTex, uv).a * _Color.a < _Cutoff) discard;
#endif
#endif
}
