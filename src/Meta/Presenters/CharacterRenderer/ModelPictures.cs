using Engine.Animation;
using Engine.Maths;
using Pexa.Client;
using Pexa.Common.Character.Skins;
using Pexa.Common.Items.Authoring;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// Draws pictures of the real models and offers them as sprites. A picture is transparent until its model has a mesh;
/// then it is drawn once and kept. An image file of the same name takes precedence. The names are:
/// <list type="bullet">
/// <item>"hero/3": upper half of hero 3; "hero/3/2": the same with grade 2, counted from 0</item>
/// <item>"hero_full/3": the whole hero; "hero_head/3" or "avatar/3": the head. These take a grade, too</item>
/// <item>"taunt/1": a taunt; "taunt_face/1": its upper half</item>
/// <item>"pickup/201": the skin of a toy</item>
/// </list>
/// </summary>
public sealed class ModelPictures(UserInterface ui, MatchContentSource source)
    : ISpriteMaker,
        IInitializable,
        IDisposable
{
    /// <summary>Distance in metres between models that are photographed in the same frame.</summary>
    const float Spacing = 20;

    /// <summary>Angle in degrees by which heroes are turned to the side.</summary>
    const float HeroTurn = -22;

    sealed record Subject(MeshInstance Model, PictureFrame Frame);

    static readonly int Layer = RenderLayers.Hidden("ModelPictures");
    static readonly Dictionary<string, int> Sizes = new()
    {
        ["hero"] = 384,
        ["hero_full"] = 512,
        ["hero_head"] = 256,
        ["avatar"] = 256,
        ["taunt"] = 320,
        ["taunt_face"] = 256,
        ["pickup"] = 320,
    };

    readonly CompositeDisposable _work = [];

    /// <summary>Models that are going to be photographed. While somebody plays, that is one a frame, so that a board full
    /// of heroes doesn't hold up the game. Other runs draw only few frames, so each must show all.</summary>
    readonly Queue<(MeshInstance Model, Camera Camera)> _waiting = [];

    /// <summary>Models that were photographed in the last frame.</summary>
    readonly List<(MeshInstance Model, Camera Camera)> _drawn = [];

    public void Initialize()
    {
        ui.Sprites.Maker = this;
        ui.Picture.Preparing += OnDrawing;
    }

    public bool CanMake(string path) =>
        Parse(path) is { } wanted
        && wanted.Kind switch
        {
            "taunt" or "taunt_face" => wanted.Id < source.Get().Taunts.Count,
            "pickup" => source.Get().Items.HasSkin(wanted.Id),
            _ => wanted.Grade < source.Get().Skins.GradesOf(wanted.Id).Count,
        };

    public Sprite Make(string path)
    {
        var (kind, id, grade) = Parse(path)!.Value;
        var texture = new RenderTexture(path, Sizes[kind], Sizes[kind])
        {
            Samples = Studio.Samples,
            IsDrawnOnce = true,
        };
        if (ui.Picture.Instant != null)
            _work.Add(
                Streams.RunInBackground(_ => Prepare(kind, id, grade)).Subscribe(subject => Pose(subject, texture))
            );
        return new Sprite(texture);
    }

    public void Dispose()
    {
        _work.Dispose();
        ui.Picture.Preparing -= OnDrawing;
        ui.Sprites.Maker = null;
        RemoveDrawn();
    }

    static (string Kind, int Id, int Grade)? Parse(string path)
    {
        var words = path.Split('/');
        var grade = 0u;
        if (words.Length is < 2 or > 3 || !Sizes.ContainsKey(words[0]) || !ushort.TryParse(words[1], out var id))
            return null;
        return words.Length == 2 || uint.TryParse(words[2], out grade) ? (words[0], id, (int)grade) : null;
    }

    /// <summary>Loads and poses the model for a picture. This runs on a worker thread.</summary>
    async Task<Subject> Prepare(string kind, int id, int grade)
    {
        var content = source.Get();
        if (kind == "pickup")
            return Toy(await content.Items.MeshOfSkin(id)!);
        if (kind is "taunt" or "taunt_face")
        {
            var (clip, moment) = content.Taunts.BestMomentOf(id);
            var heroes = content
                .Skins.Bodies.Where(body => body.Name.EndsWith("/0", StringComparison.Ordinal))
                .ToArray();
            return await Hero(heroes[id % heroes.Length], clip, moment, kind);
        }
        return await Hero(content.Skins.GradesOf(id)[grade], Hash128.Of("Portrait"), 0, kind);
    }

    static async Task<Subject> Hero(HeroBody body, Hash128 clip, float moment, string kind)
    {
        var mesh = await body.CloseUp();
        var pose = new BodyPose(body.Skeleton);
        PlayedClip[] played =
        [
            new()
            {
                Clip = body.Animations.Find(clip)!,
                Weight = 1,
                LayerWeight = 1,
                Time = moment,
            },
        ];
        pose.Update(played, body.Animations.Controller, new Posture(), 0);
        var model = new MeshInstance(mesh, body.Material)
        {
            Bones = pose.Skin,
            Transform = Matrix4x4.CreateRotationY(HeroTurn * Euler.ToRadians),
        };

        var face = (pose.Bones[body.Skeleton.IndexOf("Face")] * model.Transform).Translation;
        return new Subject(
            model,
            kind switch
            {
                "hero_full" or "taunt" => PictureFrame.OfBody(mesh, pose, model.Transform),
                "hero" => PictureFrame.OfUpperHalf(mesh, pose, model.Transform),
                "taunt_face" => new PictureFrame(face with { Z = 0 }, mesh.Bounds.Max.Y * 0.8f),
                _ => new PictureFrame(new Vector3(0, face.Y + 0.05f, 0), 1.1f),
            }
        );
    }

    /// <summary>Turns a toy so that it is seen from the side, with its longest side across the picture.</summary>
    static Subject Toy(Mesh mesh)
    {
        var size = mesh.Bounds.Size;
        var turn = size.Z > size.Y ? new Vector3(-24, -65, 0) : new Vector3(16, -60, 0);
        var lean = Matrix4x4.CreateRotationZ(size.Y > size.X ? 0.5f : 0);
        var transform =
            Matrix4x4.CreateTranslation(-mesh.Bounds.Center)
            * Matrix4x4.CreateFromQuaternion(Euler.Zxy(turn * Euler.ToRadians))
            * lean;
        return new Subject(
            new MeshInstance(mesh, ItemContent.Material) { Transform = transform },
            new PictureFrame(Vector3.Zero, size.Length() * 0.95f)
        );
    }

    void Pose(Subject subject, RenderTexture texture)
    {
        var model = subject.Model;
        model.Layer = Layer;
        model.CastsShadow = false;
        model.ReceivesShadow = false;

        var camera = Studio.NewCamera(texture.Name, Layer);
        camera.FieldOfView = PictureFrame.FieldOfView;
        camera.Position = subject.Frame.Center + new Vector3(0, 0.08f, 1) * subject.Frame.Distance;
        camera.LookAt(subject.Frame.Center);
        camera.Target = texture;
        _waiting.Enqueue((model, camera));
    }

    /// <summary>Removes the models that were photographed in the last frame, and adds those that are next.</summary>
    void OnDrawing()
    {
        RemoveDrawn();
        while ((_drawn.Count == 0 || ui.Picture.Instant is not { IsLive: true }) && _waiting.TryDequeue(out var next))
        {
            var aside = new Vector3(_drawn.Count * Spacing, 0, 0);
            next.Model.Transform *= Matrix4x4.CreateTranslation(aside);
            next.Camera.Position += aside;
            ui.Picture.Add(next.Model);
            ui.Picture.Cameras.Add(next.Camera);
            _drawn.Add(next);
        }
    }

    void RemoveDrawn()
    {
        foreach (var (model, camera) in _drawn)
        {
            ui.Picture.Remove(model);
            ui.Picture.Cameras.Remove(camera);
        }
        _drawn.Clear();
    }
}
