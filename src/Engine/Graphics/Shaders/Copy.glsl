in vec2 uv;
out vec4 result;
uniform sampler2D scene;

void main()
{
    result = texture(scene, uv);
}
