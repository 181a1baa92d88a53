using Engine.Animation;
using Engine.Content;
using Engine.Entities;
using Engine.Modeling;
using Engine.Rendering;
using Engine.Transforms;
using Pexa.Common.Enums;
using Pexa.Common.Player;

namespace Pexa.Common.Character.Skins;

/// <summary>The skins of content/heroes: their tables and their bodies, a template for each grade.</summary>
public sealed class SkinContent
{
    const string Folder = "heroes";
    static readonly Material Material = new("hero", Shaders.Hero);

    readonly List<(string name, HeroRecipe hero)> heroes = [];
    readonly AnimationLibrary animations;

    /// <param name="templates">Gets the bodies.</param>
    public SkinContent(ContentFolder content, TemplateLibrary templates)
    {
        animations = new AnimationLibrary(content);
        var json = new AuthoredJson();
        foreach (var file in content.Names(Folder, "*.json"))
        {
            var hero = json.Read<HeroRecipe>(content, $"{Folder}/{file}");
            hero.Place = content.PathOf($"{Folder}/{file}");
            heroes.Add((Path.GetFileNameWithoutExtension(file), hero));
        }
        heroes.Sort((a, b) => a.hero.Id.CompareTo(b.hero.Id));
        if (heroes.GroupBy(entry => entry.hero.Id).FirstOrDefault(group => group.Key <= 0 || group.Count() > 1) is { } wrong)
            throw new ContentException($"{wrong.Last().hero.Place}: every hero needs an Id of its own, from 1.");

        foreach (var (name, hero) in heroes)
        {
            BodyRecipe body = hero;
            for (var grade = 0; grade <= hero.Grades.Length; grade++)
            {
                if (grade > 0)
                {
                    hero.Grades[grade - 1].Inherit(body);
                    body = hero.Grades[grade - 1];
                    body.Place = hero.Place;
                }
                AddBody(templates, NameOf(name, grade), body);
            }
        }
    }

    public IEnumerable<string> Names => heroes.Select(entry => entry.name);

    /// <summary>The skin with a name such as <c>pip</c>, or <c>pip/2</c> for a grade above the plain one.</summary>
    public Skin Find(string name)
    {
        var parts = name.Split('/');
        var (found, hero) = heroes.Find(entry => entry.name == parts[0]);
        if (found == null) throw new ContentException($"There is no hero '{parts[0]}'.{Nearest.Hint(parts[0], Names)}");
        byte grade = 0;
        if (parts.Length > 1 && !(byte.TryParse(parts[1], out grade) && grade <= hero.Grades.Length))
            throw new ContentException($"{found} has grades from 0 to {hero.Grades.Length}, not '{parts[1]}'.");
        return new Skin { Id = hero.Id, Grade = grade };
    }

    static string NameOf(string hero, int grade) => $"hero/{hero}/{grade}";

    public void AddTo(World world)
    {
        var skins = new Dictionary<int, CharacterSkinReference>();
        var grades = new List<SkinGradeReference>();
        foreach (var (name, hero) in heroes)
        {
            skins[hero.Id] = new CharacterSkinReference
            {
                SkinId = hero.Id, DefaultSkinColor = hero.SkinColor, DefaultHairColor = hero.HairColor,
                SkinGradesOffset = grades.Count, SkinGradesCount = hero.Grades.Length + 1,
            };
            for (var grade = 0; grade <= hero.Grades.Length; grade++) grades.Add(new SkinGradeReference(TemplateReference.Of(NameOf(name, grade))));
        }
        var tables = world.SetSingleton(new CharacterSkinReferenceMapBlob { Blob = skins });
        world.AddBuffer<SkinGradeReference>(tables).CopyFrom([.. grades]);
    }

    /// <summary>The mesh is only made when a body is first seen, and then shared by all worlds.</summary>
    void AddBody(TemplateLibrary templates, string name, BodyRecipe recipe)
    {
        var skeleton = new Lazy<Skeleton>(recipe.BuildSkeleton);
        var mesh = new Lazy<Mesh>(() => recipe.BuildMesh(name, skeleton.Value));
        templates.Add(name, world =>
        {
            var body = world.Create(LocalTransform.Identity);
            world.Add<LocalToWorld>(body);
            world.Add(body, new SkinnedBody(skeleton.Value));
            animations.For(skeleton.Value).AddTo(world, body, isPredicted: false);
            var linked = new List<LinkedEntity> { new(body) };
            AddBones(world, body, skeleton.Value, linked);
            if (world.TrySystem<PresentMeshesSystem>() != null)
            {
                world.Add(body, new RenderMesh(mesh.Value, Material));
                world.Add(body, new SkinPose());
            }
            world.AddBuffer<LinkedEntity>(body).CopyFrom([.. linked]);
            return body;
        });
    }

    static void AddBones(World world, Entity body, Skeleton skeleton, List<LinkedEntity> linked)
    {
        var entities = new BoneEntity[skeleton.Count];
        var bones = new BoneElement[(int)PexaHumanBodyBones.LastBone];
        for (var i = 0; i < bones.Length; i++)
        {
            var bone = (PexaHumanBodyBones)i;
            ref var entity = ref entities[skeleton.IndexOf(NameOf(bone))].Value;
            if (entity.IsNull)
            {
                entity = world.Create(LocalTransform.Identity);
                world.Add<LocalToWorld>(entity);
                world.Add<LocalToWorldOverride>(entity);
                world.Add(entity, new Parent(body));
                linked.Add(new LinkedEntity(entity));
            }
            bones[i] = new BoneElement(entity, bone);
        }
        world.AddBuffer<BoneEntity>(body).CopyFrom(entities);
        world.AddBuffer<BoneElement>(body).CopyFrom(bones);
    }

    /// <summary>The bone of a hero that does the part of a human one: mittens have no fingers.</summary>
    static string NameOf(PexaHumanBodyBones bone)
    {
        var name = bone.ToString();
        var side = name.StartsWith("Left") ? "L" : name.StartsWith("Right") ? "R" : "";
        return bone switch
        {
            PexaHumanBodyBones.UpperChest => "Chest",
            PexaHumanBodyBones.Jaw or PexaHumanBodyBones.LeftEye or PexaHumanBodyBones.RightEye => "Face",
            PexaHumanBodyBones.LeftToes or PexaHumanBodyBones.RightToes => "Foot" + side,
            PexaHumanBodyBones.LeftHandProp or PexaHumanBodyBones.RightHandProp => "Item" + side,
            >= PexaHumanBodyBones.LeftThumbProximal and <= PexaHumanBodyBones.RightLittleDistal => "Hand" + side,
            _ => side.Length == 0 ? name : name[(side == "L" ? 4 : 5)..] + side,
        };
    }
}
