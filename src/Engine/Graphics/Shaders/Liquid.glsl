#pragma shader Liquid twosided
// What is in a vessel. Above its surface nothing is drawn; where one looks down into it, one sees the far wall, which stands for the surface.
layout(std140) uniform Surface
{
    vec4 _Color;           // = 0.9 0.5 0.1 1
    vec4 _TopColor;        // = 1 0.75 0.3 1
    vec4 _Plane;           // = 0 1 0 0    the surface in the world: its normal, and how far it lies from the origin
    float _WavesMult;      // = 1
    float _MeshScale;      // = 0.3
    float _Foam;           // = 0
};

#ifdef FRAGMENT
void main()
{
    float t = eye.w, size = max(_MeshScale, 0.05);
    float depth = -dot(vec4(place, 1.0), _Plane);
    depth += (_WavesMult - 1.0) * 0.02 * (sin(place.x * 6.0 / size + t * 7.0) + sin(place.z * 5.0 / size - t * 6.0));
    if (depth < 0.0) discard;
    vec3 n = gl_FrontFacing ? normalize(normal) : _Plane.xyz;
    vec3 base = gl_FrontFacing ? _Color.rgb * mix(0.55, 1.0, exp2(-depth * 1.4)) : _TopColor.rgb;
    // A bright line where it touches the wall, broad while it foams.
    base = mix(base, vec3(1.0), (0.25 + 0.6 * _Foam) * smoothstep(0.03 + 0.1 * _Foam, 0.0, depth));
    vec3 light = fill(n) * 1.1 + sunColor.rgb * (clamp(dot(n, sunDirection.xyz) * 0.6 + 0.4, 0.0, 1.0) * sunlight());
    // It shines through.
    result = lit(base * tint.rgb * (light + 0.12), 1.0);
}
#endif
