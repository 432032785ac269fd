#pragma shader Car/Mirror
// A car's mirror: a picture taken from its tail. Without one it draws a straight road over open land, in the light of the hour.
layout(std140) uniform Surface
{
    vec4 _Reach;        // = 0.62 0.155 0 0   how far the picture goes to the side and up for each metre back
    float _Way;         // = 0                how far the lines of the road have run, from 0 to 1
};
uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main()
{
#ifdef HAS_MainTex
    result = flatColor(vec4(texture(_MainTex, uv).rgb * 0.94, 1.0));
#else
    vec2 ray = (1.0 - 2.0 * uv) * _Reach.xy - vec2(0.0, 0.017);
    float far = 1.4 / max(-ray.y, 0.004), side = abs(ray.x) * far;
    // Edges are as soft as the distance makes them.
    float blur = 0.03 + far * 0.006;
    float road = 1.0 - smoothstep(5.0 - blur, 5.0 + blur, side);
    float lines = smoothstep(0.12 + blur, 0.12, abs(side - 4.5));
    lines += smoothstep(0.1 + blur, 0.1, side) * smoothstep(0.5, 0.56, fract(far / 12.0 - _Way)) * clamp(2.0 - far * 0.04, 0.0, 1.0);
    vec3 light = fill(vec3(0.0, 1.0, 0.0)) + sunColor.rgb * max(sunDirection.y, 0.0) + vec3(0.2, 0.16, 0.1) * night.x;
    vec3 ground = light * (mix(vec3(0.1, 0.1, 0.06), vec3(0.05), road) + 0.3 * road * min(lines, 1.0));
    vec3 sky = mix(haze.rgb, skyFill.rgb, clamp(ray.y * 5.0, 0.0, 1.0));
    // Far hills stand along the horizon.
    float hills = 0.014 + 0.006 * sin(ray.x * 23.0) + 0.003 * sin(ray.x * 61.0 + 1.7);
    sky = mix(mix(haze.rgb, light * vec3(0.07, 0.09, 0.07), 0.6), sky, smoothstep(hills - 0.001, hills + 0.001, ray.y));
    result = lit(mix(ground, sky, smoothstep(-0.006, 0.0, ray.y)), 1.0);
#endif
}
#endif
