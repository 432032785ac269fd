// Wraps the program of a surface of which only a share of the pixels is drawn.
uniform float presence;
uniform int gapCount;
uniform mat4 gaps[8]; // from the world into pillars in which less of it is there

void main()
{
    float left = presence;
    for (int i = 0; i < gapCount; i++)
    {
        vec4 spot = gaps[i] * vec4(place, 1.0);
        if (max(dot(spot.xz, spot.xz), abs(spot.y)) < 1.0) left = min(left, spot.w);
    }
    if (scatter() >= left) discard;
    surface();
}
