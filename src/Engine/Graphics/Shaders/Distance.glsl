// The scene's distances, as a camera with other planes counts them.
in vec2 uv;
out vec4 result;
uniform sampler2D depth;
uniform vec2 planes, lens, nextPlanes;

void main()
{
    float z = texture(depth, uv).r * 2.0 - 1.0;
    float far = 2.0 * planes.x * planes.y / (planes.y + planes.x - z * (planes.y - planes.x));
    float next = (nextPlanes.y + nextPlanes.x - 2.0 * nextPlanes.x * nextPlanes.y / far) / (nextPlanes.y - nextPlanes.x);
    gl_FragDepth = z >= 1.0 ? 1.0 : clamp(next * 0.5 + 0.5, 0.0, 1.0);
    result = vec4(0.0);
}
