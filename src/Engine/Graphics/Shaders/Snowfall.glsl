#pragma shader Snowfall alpha twosided falling
// Flakes in a box around the camera: one that leaves it on one side comes in on the other, so a few hundred snow over a whole map.
// Corners hold their place in the box, the normal how a flake falls, dances and how large it is.
layout(std140) uniform Surface
{
    vec4 _Color;     // = 1 1 1 1
    vec4 _Box;       // = 26 15 26 0    metres
    vec4 _Motion;    // = 0 0 0 0       how the camera moves, in metres a second: flakes become streaks
};

#ifdef FRAGMENT
void main()
{
    float ball = max(1.0 - dot(uv, uv), 0.0);
    vec3 light = skyFill.rgb * 0.8 + groundFill.rgb * 0.25 + sunColor.rgb * 0.12 + vec3(0.05, 0.04, 0.03) * night.x;
    result = lit(_Color.rgb * light, _Color.a * tint.a * ball);
}
#elif !defined(DEPTH)
vec3 flake(vec3 start, vec3 kind, vec2 corner, out float strength)
{
    float t = eye.w;
    vec3 drift = vec3(0.55, -1.1 - 0.9 * kind.x, 0.25) * t + vec3(sin(t * 0.9 + kind.y * 40.0), 0.0, cos(t * 0.7 + kind.y * 25.0)) * 0.35;
    vec3 away = (fract((start + drift - eye.xyz) / _Box.xyz) - 0.5) * _Box.xyz;
    vec3 edge = abs(away) / _Box.xyz * 2.0;
    float far = length(away);
    // None before the lens or inside a car, and none that comes out of nothing.
    strength = smoothstep(1.6, 3.0, far) * (1.0 - smoothstep(0.75, 1.0, max(edge.x, max(edge.y, edge.z))));
    float size = 0.016 + 0.022 * kind.z, least = far * 0.0017;
    strength *= min(1.0, size / least);
    size = max(size, least);
    vec3 right = normalize(cross(vec3(0.0, 1.0, 0.0), away)), up = normalize(cross(away, right));
    vec3 streak = (vec3(0.0, -1.5, 0.0) - _Motion.xyz) * 0.011;
    float across = dot(streak, right), along = dot(streak, up);
    vec2 way = vec2(across, along);
    float longer = length(way);
    way = longer > size ? way / longer : vec2(0.0, 1.0);
    longer = max(longer, size);
    strength *= size / longer * 0.75 + 0.25;
    vec2 spot = way * (corner.y * longer) + vec2(way.y, -way.x) * (corner.x * size);
    return eye.xyz + away + right * spot.x + up * spot.y;
}
#endif
