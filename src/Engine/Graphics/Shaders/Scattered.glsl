// Wraps the program of a surface of which only a share of the pixels is drawn.
uniform float presence;

void main()
{
    if (scatter() >= presence) discard;
    surface();
}
