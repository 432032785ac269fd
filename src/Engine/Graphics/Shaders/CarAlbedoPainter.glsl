#pragma shader Hidden/CarAlbedoPainter pass
// Bakes a body's or rim's colours into one picture: paint, then the body texture, then two vinyls, and the fixed
// elements over all. A vinyl that counts as paint takes its tint alone; any other keeps its own colours under it.
layout(std140) uniform Surface
{
    vec4 _BaseColor;        // = 1 1 1 1 as picked
    vec4 _TextureColor;     // = 1 1 1 1 as picked
    vec4 _VinylOneColor;    // = 1 1 1 1 as picked
    vec4 _VinylTwoColor;    // = 1 1 1 1 as picked
    float _VinylOneIsPaint; // = 0
    float _VinylTwoIsPaint; // = 0
};
uniform sampler2D _ConstantElementsTex;
uniform sampler2D _Texture;
uniform sampler2D _VinylOne;
uniform sampler2D _VinylTwo;

#ifdef FRAGMENT
vec3 over(vec3 below, vec4 picture, vec4 color, float isPaint)
{
    vec3 own = mix(picture.rgb * color.rgb, color.rgb, isPaint);
    return mix(below, own, picture.a * color.a);
}

void main()
{
    vec3 color = _BaseColor.rgb;
#ifdef HAS_Texture
    color = over(color, texture(_Texture, uv), _TextureColor, 0.0);
#endif
#ifdef HAS_VinylOne
    color = over(color, texture(_VinylOne, uv), _VinylOneColor, _VinylOneIsPaint);
#endif
#ifdef HAS_VinylTwo
    color = over(color, texture(_VinylTwo, uv), _VinylTwoColor, _VinylTwoIsPaint);
#endif
#ifdef HAS_ConstantElementsTex
    vec4 fixedParts = texture(_ConstantElementsTex, uv);
    color = mix(color, fixedParts.rgb, fixedParts.a);
#endif
    result = vec4(color, 1.0);
}
#endif
