using System.Runtime.CompilerServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.DataStructures;
using Jitter2.Dynamics;

namespace Orvo.Engine.Physics;

/// <summary>
/// Brings a whole piece of ground into the library's search tree at once. The library itself takes triangles one by one, which takes a second for a map.
/// The tree branches by halving the list of shapes, so what lies together on the ground has to stand together in the list, as in a <see cref="SolidMesh"/>.
/// </summary>
internal static class Ground
{
    /// <summary>For fewer triangles the library's own way is as good.</summary>
    public const int Many = 500;

    /// <summary>The work on a branch with fewer leaves is not worth sharing.</summary>
    private const int WorthSharing = 4000;

    public static void AddShapes(RigidBody body, List<RigidBodyShape> shapes)
    {
        var tree = body.World.DynamicTree;
        Parallel.For(0, shapes.Count, i =>
        {
            SetBody(shapes[i], body);
            shapes[i].UpdateWorldBoundingBox();
        });
        ShapesOf(body).AddRange(shapes);
        var proxies = ProxiesOf(tree);
        foreach (var shape in shapes) proxies.Add(shape);

        // The new branch with its leaves, then a joint above it that also holds all that was there before.
        ref var nodes = ref NodesOf(tree);
        ref var last = ref LastNodeOf(tree);
        var (branch, joint, other) = (last + 1, last + shapes.Count * 2, RootOf(tree));
        if (joint >= nodes.Length) Array.Resize(ref nodes, (int)BitOperations.RoundUpToPowerOf2((uint)joint + 1));
        Grow(nodes, branch, other < 0 ? -1 : joint, shapes.ToArray());
        if (other >= 0)
        {
            Join(nodes, joint, other, branch, parent: -1);
            nodes[other].Parent = joint;
        }
        (last, RootOf(tree)) = other < 0 ? (joint - 1, branch) : (joint, joint);
    }

    /// <summary>Writes the branch that ends in these leaves: itself first, then its left and its right half.</summary>
    private static void Grow(DynamicTree.Node[] nodes, int at, int parent, Memory<RigidBodyShape> leaves)
    {
        if (leaves.Length == 1)
        {
            IDynamicTreeProxy leaf = leaves.Span[0];
            leaf.NodePtr = at;
            nodes[at] = new DynamicTree.Node
            {
                Left = -1,
                Right = -1,
                Parent = parent,
                Proxy = leaf,
                LeafCount = 1,
                ExpandedBox = new TreeBox(leaf.WorldBoundingBox),
            };
            return;
        }
        var half = leaves.Length / 2;
        var (left, right) = (at + 1, at + half * 2);
        if (leaves.Length > WorthSharing)
        {
            Parallel.Invoke(() => Grow(nodes, left, at, leaves[..half]), () => Grow(nodes, right, at, leaves[half..]));
        }
        else
        {
            Grow(nodes, left, at, leaves[..half]);
            Grow(nodes, right, at, leaves[half..]);
        }
        Join(nodes, at, left, right, parent);
    }

    private static void Join(DynamicTree.Node[] nodes, int at, int left, int right, int parent)
    {
        nodes[at] = new DynamicTree.Node
        {
            Left = left,
            Right = right,
            Parent = parent,
            LeafCount = nodes[left].LeafCount + nodes[right].LeafCount,
            Height = 1 + Math.Max(nodes[left].Height, nodes[right].Height),
        };
        TreeBox.CreateMerged(nodes[left].ExpandedBox, nodes[right].ExpandedBox, out nodes[at].ExpandedBox);
    }

    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "set_RigidBody")]
    private static extern void SetBody(RigidBodyShape shape, RigidBody body);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "InternalShapes")]
    private static extern ref List<RigidBodyShape> ShapesOf(RigidBody body);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "proxies")]
    private static extern ref PartitionedSet<IDynamicTreeProxy> ProxiesOf(DynamicTree tree);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "nodes")]
    private static extern ref DynamicTree.Node[] NodesOf(DynamicTree tree);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "nodePointer")]
    private static extern ref int LastNodeOf(DynamicTree tree);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "root")]
    private static extern ref int RootOf(DynamicTree tree);
}
