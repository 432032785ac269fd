#pragma shader Water alpha baked
#pragma shader Water/Wash alpha baked decal wash
// Calm water: ripples, the sky in it, clear near the bank and deep further out.
layout(std140) uniform Surface
{
    vec4 _Color;            // = 0.08 0.2 0.24 0.9
    vec4 _ShallowColor;     // = 0.25 0.42 0.42 0.6
    float _WavesMult;       // = 1
    float _Foam;            // = 0
    vec4 _Banks;            // = 0 0 0 0    where a town lies along x: both values of z, the water's height, strength
    vec4 _Shore;            // = 0 0 0 0    where the sea meets a beach along x: z of that line, metres to the deep
};

#ifdef FRAGMENT
// How far out at sea a place lies, in metres from where the water meets the sand.
float seawards(vec2 p)
{
    // The sand swings along the same line: CityLand.Bay in C#.
    return _Shore.x + 3.0 * sin(p.x * 0.021) + 1.6 * sin(p.x * 0.057 + 1.0) - p.y;
}

#ifdef WASH
// On the sand above the sea: each wave runs up, leaves a line of foam and slides back, and what was wet mirrors the sky.
void main()
{
    vec2 p = place.xz;
    float up = -seawards(p);
    float way = eye.w * 0.13 + 0.3 * sin(p.x * 0.031) + 0.12 * sin(p.x * 0.083 + 2.0), number = floor(way), phase = way - number;
    float reach = (2.6 + 3.4 * fract(sin(number * 12.9898) * 43758.5453)) * sin(3.14159 * sqrt(phase))
        + 0.4 * sin(p.x * 0.9 + number * 2.1) + 0.22 * sin(p.x * 2.3 - number * 1.3) + 0.1 * sin(p.x * 5.7);
    float under = reach - up, sheet = smoothstep(0.0, 0.2, under);
    float lace = sin(p.x * 3.1 + 1.7 * sin(p.y * 1.9 + number)) * sin(p.y * 3.7 + 1.3 * sin(p.x * 2.3 - number));
    float foam = sheet * (1.0 - 0.6 * phase) * max(smoothstep(0.8, 0.1, under), 0.75 * smoothstep(0.25, 0.7, lace) * smoothstep(5.0, 0.5, under));
    vec3 view = normalize(eye.xyz - place);
    vec3 n = normalize(vec3(0.02 * lace * sheet, 1.0, 0.02 * sin(p.x * 2.0 + p.y * 3.0 + eye.w) * sheet));
    float edge = 1.0 - max(dot(n, view), 0.0), fresnel = 0.03 + 0.97 * edge * edge * edge * edge * edge;
    float wet = smoothstep(8.5, 6.5, up + 1.2 * sin(p.x * 0.13) + 0.5 * sin(p.x * 0.41));
    float sun = sunlight();
    vec3 light = fill(n) + sunColor.rgb * sun;
    vec3 color = mix(mix(_Color.rgb, _ShallowColor.rgb, sheet * smoothstep(0.0, 4.0, under)) * light, mirrored(reflect(-view, n), 0.5, 0.0) * vec3(0.6, 1.05, 0.92), fresnel);
    float cover = wet * mix(0.75, 0.9, max(fresnel, sheet));
    result = lit(mix(color, light * 0.95, foam), max(cover, foam));
}
#else
// Swell that breaks on its way to the beach, and the last of it that runs up the sand: how white the water is.
float surf(vec2 p, float off, float ragged, float t)
{
    float way = off / 12.0 + t * 0.13 + 0.3 * sin(p.x * 0.031) + 0.12 * sin(p.x * 0.083 + 2.0);
    float behind = fract(way), number = way - behind;
    float breaks = smoothstep(-0.5, 0.5, sin(p.x * 0.047 + number * 2.4)) * smoothstep(44.0, 20.0, off);
    float white = exp2(-behind * 13.0) * breaks * smoothstep(-0.9, 0.5, ragged + 0.6 - behind * 4.0);
    float reach = off + 1.3 * sin(t * 0.7 + p.x * 0.06) + 0.35 * ragged;
    return max(white, smoothstep(2.4, 1.2, reach) * smoothstep(-0.9, 0.7, ragged + 1.6 - max(reach, 0.0)));
}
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
    vec4 body = mix(_ShallowColor, _Color, _Shore.y > 0.0 ? smoothstep(4.0, _Shore.y, _Shore.x - p.y) : clamp(0.3 + edge, 0.0, 1.0));
    vec3 color = body.rgb * (fill(n) + sunColor.rgb * max(sunDirection.y, 0.0) * sun);
    color = mix(color, mirrored(way, 0.05, 0.0), fresnel) + sunColor.rgb * sun * highlight(n, view, sunDirection.xyz, 0.12) * 0.03;
    if (_Banks.w * night.x > 0.0) color += townLights(way) * (_Banks.w * night.x * (0.12 + fresnel) * 1.6);
    float white = _Foam * tint.r * smoothstep(0.6, 1.6, slope.x + slope.y), clear = body.a;
    if (_Shore.y > 0.0)
    {
        float off = seawards(p);
        white = surf(p, off, 0.5 * (slope.x + slope.y), t);
        clear = mix(0.25, 1.0, smoothstep(0.0, _Shore.y * 0.7, off));
    }
    color = mix(color, fill(n) + sunColor.rgb * sun, white);
    result = lit(color, max(mix(clear, 1.0, fresnel), white));
}
#endif
#endif
