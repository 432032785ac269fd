// From amounts of light to colours on the display; a picture that holds such colours already (SHOWN) is only graded.
in vec2 uv;
out vec4 result;
uniform sampler2D scene, glow, shade;
uniform vec3 filterColor, darkTint, lightTint;
uniform float contrast, saturation, glowStrength, split, rush;
uniform vec2 vignette;
uniform vec4 vignetteColor;

void main()
{
    vec2 p = uv * 2.0 - 1.0;
    float corner = dot(p, p) * 0.5;
    vec3 color = texture(scene, uv).rgb;
#ifdef SPLIT
    vec2 off = p * corner * corner * split;
    color.r = texture(scene, uv + off).r;
    color.b = texture(scene, uv - off).b;
#endif
#ifdef RUSH
    // The road rushes by; trees and houses over the horizon stay what they are.
    vec2 way = p * (corner * corner * rush * mix(1.3, 0.15, smoothstep(-0.35, 0.15, p.y)));
    // Looks that begin at another place in each pixel: letters and leaves are drawn out, and do not stand there several times.
    float start = scatter();
    for (int i = 0; i < 7; i++) color += texture(scene, uv - way * (float(i) + start) * 0.75).rgb;
    color /= 8.0;
#endif
#ifdef SHADE
    color *= texture(shade, uv).r;
#endif
#ifdef GLOW
    color += texture(glow, uv).rgb * glowStrength;
#endif
#ifdef SHOWN
    color = toLight(color);
#endif
    color = clamp(toDisplay(color * filterColor), 0.0, 1.0);
    float grey = dot(color, vec3(0.2126, 0.7152, 0.0722));
    color = clamp(mix(vec3(grey), color * mix(darkTint, lightTint, grey), saturation), 0.0, 1.0);
    color = mix(color, color * color * (3.0 - 2.0 * color), (contrast - 1.0) * 2.0);
    float dark = vignette.x * smoothstep(1.0 - vignette.y, 1.35 - vignette.y * 0.35, corner * 1.2);
    result = vec4(mix(color, vignetteColor.rgb, dark), 1.0);
}
