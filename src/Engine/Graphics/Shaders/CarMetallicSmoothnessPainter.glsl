#pragma shader Hidden/CarMetallicSmoothnessPainter pass
// Bakes how metallic (red) and smooth (alpha) each spot of a body is. Where the mask is black the fixed values stay;
// vinyls that are no paint bring their own.
layout(std140) uniform Surface
{
    float _VinylOneIsPaint; // = 0
    float _VinylTwoIsPaint; // = 0
};
uniform sampler2D _ConstantMask;
uniform sampler2D _ConstantMetallicSmoothness;
uniform sampler2D _VinylOneAT;
uniform sampler2D _VinylTwoAT;
uniform sampler2D _VinylOneMS;
uniform sampler2D _VinylTwoMS;

#ifdef FRAGMENT
void main()
{
    vec4 surface = vec4(1.0);
#if defined(HAS_VinylOneAT) && defined(HAS_VinylOneMS)
    surface = mix(surface, texture(_VinylOneMS, uv), texture(_VinylOneAT, uv).a * (1.0 - _VinylOneIsPaint));
#endif
#if defined(HAS_VinylTwoAT) && defined(HAS_VinylTwoMS)
    surface = mix(surface, texture(_VinylTwoMS, uv), texture(_VinylTwoAT, uv).a * (1.0 - _VinylTwoIsPaint));
#endif
#ifdef HAS_ConstantMetallicSmoothness
    float paintable = 1.0;
#ifdef HAS_ConstantMask
    paintable = texture(_ConstantMask, uv).r;
#endif
    surface = mix(texture(_ConstantMetallicSmoothness, uv), surface, paintable);
#endif
    result = surface;
}
#endif
