using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Animation;
using Engine.Content;
using Engine.Rendering;
using Newtonsoft.Json;

namespace Engine.Modeling;

/// <summary>A skinned body as its author writes it: where the joints are, and round pieces on the bones. A text such as
/// <c>"0 .1 0"</c> is three numbers in metres, relative to the bone.</summary>
public class BodyRecipe
{
    /// <summary>A layer of the body. Its pieces melt into each other; layers don't.</summary>
    public sealed class Layer
    {
        public string Name = "";

        /// <summary>Distance between the vertices of the mesh, in metres.</summary>
        public float Detail = 0.035f;

        /// <summary>When false, each piece keeps its own shape, with sharp borders to its neighbours. Then nothing can
        /// be cut out of it.</summary>
        public bool Melt = true;

        /// <summary>How much the layer shines by itself, from 0 to 1.</summary>
        public float Glow;

        /// <summary>How glossy the layer is: 0 looks like felt, and 1 like glaze.</summary>
        public float Gloss = 0.2f;
        public List<PieceRecipe> Pieces = [];
    }

    /// <summary>A piece of a layer. It has one of the shapes, and the values that the shape needs. All others may be
    /// left out.</summary>
    public sealed class PieceRecipe
    {
        /// <summary>The bone that a ball, block, ring or drum is attached to.</summary>
        public string? Ball,
            Block,
            Ring,
            Drum;

        /// <summary>Two bones that a limb connects, such as <c>"UpperArmL LowerArmL"</c>. It moves with the first
        /// one.</summary>
        public string? Limb;
        public string At = "0 0 0",
            Turn = "0 0 0";

        /// <summary>Half the sizes of a ball or block; radius, thickness and height of a ring; bottom radius, top
        /// radius and height of a drum; start and end radius of a limb.</summary>
        public string Size = ".1 .1 .1";
        public string? To;

        /// <summary>For a limb that doesn't melt: how far its middle is pulled to the side.</summary>
        public string? Bend;
        public float Round = 0.03f,
            Taper;
        public string Color = "skin";
        public float Blend = 0.04f;
        public bool Cut;

        /// <summary>Also adds the piece on the other side. Pieces on a bone whose name ends in L are always
        /// mirrored.</summary>
        public bool Mirror;
    }

    /// <summary>Pieces that are smaller than this, in metres, don't darken others.</summary>
    const float Bulky = 0.06f;

    /// <summary>Another body, whose joints, colours and layers are used where this one has none.</summary>
    public string? Like;

    /// <summary>Positions of the joints of a body that stands at rest. The right side mirrors the left.</summary>
    public Dictionary<string, string> Joints = [];

    public Dictionary<string, string> Colors = [];
    public List<Layer> Layers = [];

    /// <summary>The file that the body was read from.</summary>
    [JsonIgnore]
    public string File = "";

    /// <summary>The bones of every body, each with its parent. The order is always the same, so that all clips fit all
    /// bodies.</summary>
    public static readonly (string name, string parent)[] Bones =
    [
        ("Root", ""),
        ("Hips", "Root"),
        ("Spine", "Hips"),
        ("Chest", "Spine"),
        ("Neck", "Chest"),
        ("Head", "Neck"),
        ("ShoulderL", "Chest"),
        ("UpperArmL", "ShoulderL"),
        ("LowerArmL", "UpperArmL"),
        ("HandL", "LowerArmL"),
        ("ShoulderR", "Chest"),
        ("UpperArmR", "ShoulderR"),
        ("LowerArmR", "UpperArmR"),
        ("HandR", "LowerArmR"),
        ("UpperLegL", "Hips"),
        ("LowerLegL", "UpperLegL"),
        ("FootL", "LowerLegL"),
        ("UpperLegR", "Hips"),
        ("LowerLegR", "UpperLegR"),
        ("FootR", "LowerLegR"),
        ("ItemL", "HandL"),
        ("ItemR", "HandR"),
        ("Crown", "Head"),
        ("Face", "Head"),
        ("TailA", "Hips"),
        ("TailB", "TailA"),
        ("TailC", "TailB"),
        ("HairA", "Head"),
        ("HairB", "HairA"),
        ("HairC", "HairB"),
        ("CapeA", "Chest"),
        ("CapeB", "CapeA"),
        ("CapeC", "CapeB"),
        ("Gaze", "Face"),
    ];

    public static int IndexOf(string bone) => Array.FindIndex(Bones, entry => entry.name == bone);

    public Skeleton BuildSkeleton()
    {
        var positions = new Vector3[Bones.Length];
        for (var i = 0; i < positions.Length; i++)
        {
            var name = Bones[i].name;
            if (Joints.TryGetValue(name, out var joint))
                positions[i] = ParseVector(joint, name);
            else if (name.EndsWith('R') && Joints.TryGetValue(name[..^1] + 'L', out var left))
                positions[i] = ParseVector(left, name) * new Vector3(-1, 1, 1);
            else
                positions[i] = i == 0 ? Vector3.Zero : positions[IndexOf(Bones[i].parent)];
        }
        foreach (var name in Joints.Keys)
            if (IndexOf(name) < 0)
                throw new ContentException(
                    $"{File}: there is no joint '{name}'.{Nearest.Hint(name, Bones.Select(bone => bone.name))}"
                );
        return new Skeleton([
            .. Bones.Select(
                (bone, i) =>
                {
                    var parent = IndexOf(bone.parent);
                    return new Bone(
                        bone.name,
                        parent,
                        BonePose.Identity with
                        {
                            Position = parent < 0 ? positions[i] : positions[i] - positions[parent],
                        }
                    );
                }
            ),
        ])
        {
            Stride = positions[IndexOf("Hips")].Y,
        };
    }

    /// <param name="isCloseUp">True for a body that fills the screen, whose mesh is then finer than the layers
    /// say.</param>
    public Mesh BuildMesh(
        string name,
        Skeleton skeleton,
        IReadOnlyDictionary<string, string>? colors = null,
        bool isCloseUp = false
    )
    {
        var vertices = new List<Vertex>();
        var indices = new List<int>();
        var all = new List<Piece>();
        foreach (var layer in Layers)
        {
            Piece[] pieces = [.. layer.Pieces.SelectMany(piece => Build(piece, skeleton, colors))];
            all.AddRange(pieces);

            // The cost of melting grows with the cube of the fineness, that of plain shapes only with the square.
            var detail =
                layer.Detail
                * (
                    !isCloseUp ? 1
                    : layer.Melt ? 0.7f
                    : 0.4f
                );
            var (corners, faces) = layer.Melt ? new Sculpture(pieces).Mesh(detail) : MeshPlainly(pieces, detail);
            indices.AddRange(faces.Select(index => index + vertices.Count));
            foreach (ref var corner in corners.AsSpan())
                corner.Uv = new Vector2(layer.Gloss, layer.Glow);
            vertices.AddRange(corners);
        }
        new Sculpture([.. all.Where(piece => piece.Shape.Reach > Bulky)]).Shade(CollectionsMarshal.AsSpan(vertices));
        return new Mesh(name, [.. vertices], [.. indices]);
    }

    /// <summary>Builds the mesh of a layer whose pieces don't melt.</summary>
    static (Vertex[], int[]) MeshPlainly(Piece[] pieces, float detail)
    {
        var mesh = new MeshBuilder();
        foreach (var piece in pieces)
        {
            var first = mesh.Vertices.Count;
            piece.Shape.Add(mesh, detail);
            foreach (ref var vertex in CollectionsMarshal.AsSpan(mesh.Vertices)[first..])
            {
                vertex.Color = piece.Color;
                vertex.Bones = (uint)piece.Bone;
                vertex.Weights = 255;
            }
        }
        return ([.. mesh.Vertices], [.. mesh.Indices]);
    }

    IEnumerable<Piece> Build(PieceRecipe piece, Skeleton skeleton, IReadOnlyDictionary<string, string>? colors)
    {
        var bones = (
            piece.Limb
            ?? piece.Ball
            ?? piece.Block
            ?? piece.Ring
            ?? piece.Drum
            ?? throw new ContentException($"{File}: a piece needs a ball, block, ring, drum or limb.")
        ).Split(' ');
        yield return BuildSide(bones, Vector3.One);
        if (piece.Mirror || bones[0].EndsWith('L'))
            yield return BuildSide([.. bones.Select(OppositeBone)], new Vector3(-1, 1, 1));

        static string OppositeBone(string bone) => bone.EndsWith('L') ? bone[..^1] + 'R' : bone;

        Piece BuildSide(string[] names, Vector3 side)
        {
            var start = At(names[0]) + ParseVector(piece.At, names[0]) * side;
            var size = Numbers(piece.Size, names[0]);
            var turn = ClipRecipe.Angles(ParseVector(piece.Turn, names[0]) * new Vector3(1, side.X, side.X));
            Shape shape;
            if (piece.Limb != null)
            {
                var end =
                    (names.Length > 1 ? At(names[1]) : At(names[0]))
                    + (piece.To == null ? Vector3.Zero : ParseVector(piece.To, names[0]) * side);
                var bend = piece.Bend == null ? Vector3.Zero : ParseVector(piece.Bend, names[0]) * side;
                shape = new Limb(start, end, size[0], size[^1])
                {
                    Bend = bend,
                    Center = (start + end) / 2,
                    Reach = (end - start).Length() / 2 + MathF.Max(size[0], size[^1]) + bend.Length(),
                };
            }
            else
            {
                var half = size.Length < 3 ? new Vector3(size[0]) : new Vector3(size[0], size[1], size[2]);
                var widest = MathF.Max(half.X, half.Y);
                var thinnest = MathF.Min(half.X, MathF.Min(half.Y, half.Z));
                shape = piece switch
                {
                    { Ball: not null } => new Ball(start, half, turn) { Reach = MathF.Max(widest, half.Z) },
                    { Block: not null } => new Block(start, half, MathF.Min(piece.Round, thinnest), piece.Taper, turn)
                    {
                        Reach = half.Length(),
                    },
                    { Ring: not null } => new Ring(start, half.X, half.Y, half.Z, turn)
                    {
                        Reach = half.X + half.Y + half.Z,
                    },
                    _ => new Drum(
                        start,
                        half.X,
                        half.Y,
                        half.Z,
                        MathF.Min(piece.Round, MathF.Min(half.Z / 2, widest)),
                        turn
                    )
                    {
                        Reach = new Vector2(widest, half.Z / 2).Length(),
                    },
                };
                shape.Center = start;
            }
            return new Piece(shape, ColorOf(piece.Color, colors), skeleton.IndexOf(names[0]))
            {
                Blend = piece.Blend,
                Cut = piece.Cut,
            };
        }

        Vector3 At(string bone)
        {
            var index = skeleton.IndexOf(bone);
            if (index < 0)
                throw new ContentException($"{File}: there is no bone '{bone}'.{Nearest.Hint(bone, skeleton.Names)}");
            return skeleton.RestWorld[index].Translation;
        }
    }

    uint ColorOf(string name, IReadOnlyDictionary<string, string>? colors)
    {
        for (var i = 0; i < 4 && !name.StartsWith('#'); i++)
            name =
                colors?.GetValueOrDefault(name)
                ?? Colors.GetValueOrDefault(name)
                ?? throw new ContentException($"{File}: there is no colour '{name}'.{Nearest.Hint(name, Colors.Keys)}");
        if (
            name.Length != 7
            || !uint.TryParse(name.AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var rgb)
        )
            throw new ContentException($"{File}: '{name}' is not a colour such as #ffcc00.");
        return rgb >> 16 & 0xFF | rgb & 0xFF00 | (rgb & 0xFF) << 16 | 0xFF000000;
    }

    Vector3 ParseVector(string text, string location) =>
        Numbers(text, location) is [var x, var y, var z]
            ? new Vector3(x, y, z)
            : throw new ContentException($"{File}: '{text}' at {location} should be three numbers.");

    float[] Numbers(string text, string location) =>
        [
            .. text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(part =>
                    float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
                        ? value
                        : throw new ContentException($"{File}: '{part}' at {location} is not a number.")
                ),
        ];

    /// <summary>Adds what this body leaves out from the one that it is based on. Layers of the same name are not
    /// added.</summary>
    public void Inherit(BodyRecipe other)
    {
        foreach (var (key, value) in other.Joints)
            Joints.TryAdd(key, value);
        foreach (var (key, value) in other.Colors)
            Colors.TryAdd(key, value);
        Layers.InsertRange(0, other.Layers.Where(layer => Layers.All(own => own.Name != layer.Name)));
    }
}
