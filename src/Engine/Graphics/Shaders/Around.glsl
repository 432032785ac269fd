// One triangle that covers the whole picture, as far away as can be, and which way each of its pixels looks. What is the same for all of them goes through
// the corners, too: a processor in place of a card reads a uniform anew for every pixel, number by number, which costs it as much as looking up the sky.
uniform vec3 forward, right, up;
uniform vec4 sun, sunColor;
out vec3 way;
flat out vec3 toSun;
flat out vec3 sunLight;

void main()
{
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    way = forward + right * corner.x + up * corner.y;
    toSun = sun.xyz;
    sunLight = sunColor.rgb * 20.0;
    gl_Position = vec4(corner, 1.0, 1.0);
}
