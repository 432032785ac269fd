in vec2 uv;
out vec4 result;
uniform sampler2D scene;

void main()
{
    result = vec4(texture(scene, uv).rgb, 1.0);
}
