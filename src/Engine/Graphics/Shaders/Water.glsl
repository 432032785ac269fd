#pragma shader Water alpha baked
// Calm water: ripples, the sky in it, clear near the bank and deep further out.
layout(std140) uniform Surface
{
    vec4 _Color;            // = 0.08 0.2 0.24 0.9
    vec4 _ShallowColor;     // = 0.25 0.42 0.42 0.6
    float _WavesMult;       // = 1
    float _Foam;            // = 0
    vec4 _Banks;            // = 0 0 0 0    where a town lies along x: both values of z, the water's height, strength
};

#ifdef FRAGMENT
// What a ray finds where it meets the bank: columns of lamps, signs and windows, each with a colour of its own.
vec3 townLights(vec3 way)
{
    float steps = ((way.z > 0.0 ? _Banks.x : _Banks.y) - place.z) / way.z;
    float along = (place.x + way.x * steps) * 0.11, height = way.y * steps;
    float column = floor(along), middle = along - column - 0.5;
    float chance = fract(sin(column * 12.9898) * 43758.5453);
    vec3 color = chance > 0.86 ? vec3(1.0, 0.16, 0.42) : chance > 0.74 ? vec3(0.15, 0.62, 1.0) : vec3(1.0, 0.66, 0.33);
    float glow = exp2(-middle * middle * 22.0) * (0.25 + fract(chance * 7.3));
    return color * (glow * exp2(-height * height * mix(0.012, 0.0016, fract(chance * 3.7))));
}

void main()
{
    float t = eye.w;
    vec2 p = place.xz;
    vec2 slope = vec2(
        cos(p.x * 1.7 + p.y * 0.6 + t * 1.1) + 0.6 * cos(p.x * 4.1 - p.y * 2.9 + t * 2.3),
        cos(p.y * 1.9 - p.x * 0.5 + t * 1.3) + 0.6 * cos(p.y * 4.7 + p.x * 2.2 - t * 2.0));
    vec3 view = eye.xyz - place;
    float far = length(view);
    view /= far;
    vec3 n = normalize(vec3(slope.x, 28.0 / max(_WavesMult, 0.05) * (1.0 + far * 0.02), slope.y));
    float edge = 1.0 - max(dot(n, view), 0.0);
    float fresnel = 0.03 + 0.97 * edge * edge * edge * edge * edge;
    vec3 way = reflect(-view, n);
    way.y = abs(way.y);
    float sun = sunlight();
    vec4 body = mix(_ShallowColor, _Color, clamp(0.3 + edge, 0.0, 1.0));
    vec3 color = body.rgb * (fill(n) + sunColor.rgb * max(sunDirection.y, 0.0) * sun);
    color = mix(color, mirrored(way, 0.05, 0.0), fresnel) + sunColor.rgb * sun * highlight(n, view, sunDirection.xyz, 0.12) * 0.03;
    if (_Banks.w * night.x > 0.0) color += townLights(way) * (_Banks.w * night.x * (0.12 + fresnel) * 1.6);
    color = mix(color, fill(n) + sunColor.rgb * sun, _Foam * tint.r * smoothstep(0.6, 1.6, slope.x + slope.y));
    result = lit(color, mix(body.a, 1.0, fresnel));
}
#endif
