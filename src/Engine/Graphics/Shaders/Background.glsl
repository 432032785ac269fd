// The sky behind everything, with the sun's disc.
in vec3 way;
flat in vec3 toSun;
flat in vec3 sunLight;
out vec4 result;
uniform samplerCube surroundings;

void main()
{
    // Below the horizon hangs the same haze as above it; the ground is for reflections only.
    vec3 seen = vec3(way.x, max(way.y, 0.004 * length(way)), way.z);
    float near = dot(way, toSun) * inversesqrt(dot(way, way));
    vec3 disc = sunLight * smoothstep(0.99985, 0.99994, near);
#ifdef SHOWN
    vec3 sky = textureLod(surroundings, seen, 0.0).rgb;
    // The same as for amounts of light, but the sky's display colours need no way there and back.
    disc *= 1.019 - sky;
    result = vec4(1.019 * (0.155 * sky + disc) / (disc + 0.157945), 1.0);
#else
    result = vec4(texture(surroundings, seen).rgb + disc, 1.0);
#endif
}
