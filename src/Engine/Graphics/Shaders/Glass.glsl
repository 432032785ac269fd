#pragma shader Brenk/CarShaders/CarWindows alpha
#pragma shader Brenk/CarShaders/CarWindowsInterior alpha interior twosided
#pragma shader Glass alpha
// Tinted glass: what is behind it shines through the tint, the surroundings lie on top, most of all at the edges.
layout(std140) uniform Surface
{
    vec4 _Color;          // = 0.05 0.06 0.07 0.45   alpha: how dark the tint is
    float _Smoothness;    // = 1
};

#ifdef FRAGMENT
// Seen from inside the car, the glass must not draw the eye from the road.
const float ClearTint = 0.07, ClearMirror = 0.1;

void main()
{
#if defined(INTERIOR) && DETAIL == 0
    // It fills the picture, and hardly shows more than its tint.
    result = shown(_Color.rgb * skyFill.rgb, _Color.a * ClearTint * tint.a);
#else
    vec3 n = faceNormal();
    vec3 view = normalize(eye.xyz - place);
    float edge = 1.0 - max(dot(n, view), 0.0);
    float tinted = _Color.a;
    float fresnel = 0.08 + 0.92 * edge * edge * edge * edge * edge;
#ifdef INTERIOR
    fresnel *= ClearMirror;
    tinted *= ClearTint;
#endif
    vec3 mirror = reflect(-view, n);
    vec3 reflected = mirrored(mirror, 1.3 - _Smoothness, edge * edge) * mix(0.25, 1.0, smoothstep(-0.12, 0.06, mirror.y));
#if DETAIL > 1 && !defined(INTERIOR)
    // Behind the glass it is dark, so that signs stand out in it by night.
    reflected *= 1.0 + 1.5 * smoothstep(0.6, 1.0, night.x);
#endif
    float down = max(dot(n, sunDirection.xyz), 0.0) * sunlight();
    vec3 soft = fill(n) + sunColor.rgb * down, bright = vec3(0.0);
#ifdef LAMPS
    addLamps(n, view, 0.05, soft, bright);
#endif
    bright += sunColor.rgb * (down * highlight(n, view, sunDirection.xyz, steady(n, 0.08)));
    float alpha = mix(tinted, 1.0, fresnel);
    vec3 color = (_Color.rgb * tinted * (1.0 - fresnel) * soft + reflected * fresnel + min(bright * 0.05, 0.9)) / max(alpha, 0.01);
    result = lit(color, alpha * tint.a);
#endif
}
#endif
