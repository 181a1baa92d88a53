/*
 * Loads the hero files into bodies, one per grade, and makes them available to worlds. The
 * constructor reads and checks all content, and the list of heroes doesn't change afterwards. One
 * AddTo registers a template per body, which Build turns into an entity with bones; the other
 * writes a world's tables, which refer to those templates by the same names. In the tables, the
 * grades and shaders of a hero are ranges of two flat buffers, and UpdateSkinSystem finds the
 * template for a skin through them.
 */
using Engine.Animation;
using Engine.Rendering;

namespace Pexa.Common.Character.Skins;

/// <summary>The skins of content/heroes. It creates their tables, and a template for the body of each grade.</summary>
public sealed class SkinContent
{
    const string Folder = "heroes";

    /// <summary>The dark line around every hero.</summary>
    public static readonly Color Contour = new(0.11f, 0.08f, 0.2f);

    /// <summary>
    /// Name is the file's name without its extension, and a body's position in Grades is its grade
    /// number.
    /// </summary>
    sealed record Hero(string Name, HeroRecipe Recipe, HeroBody[] Grades);

    readonly List<Hero> _heroes = [];
    readonly ColorFillSingletonBlob _fills;
    readonly AnimationsUserCurveStorage _curves;

    public SkinContent(ContentFolder content)
    {
        var animations = new AnimationLibrary(content);
        _curves = AnimationsUserCurveStorage.Bake(animations);
        var json = new AuthoredJson();
        Palette = json.Read<PaletteRecipe>(content, "palette.json");
        var colors = Palette.Bake();
        _fills = ColorFillSettings.Bake(json.Read<Dictionary<string, ColorFillSettings>>(content, "color-fills.json"));
        foreach (var file in content.Names(Folder, "*.json"))
        {
            var recipe = json.Read<HeroRecipe>(content, $"{Folder}/{file}");
            // AllGrades copies File to the higher grades, so it has to be set before the loop
            // below.
            recipe.File = content.PathOf($"{Folder}/{file}");
            var name = Path.GetFileNameWithoutExtension(file);
            // An empty name gives index 0; a name that the palette lacks makes IndexOf throw, so a
            // misspelled colour stops the loading.
            var skin = colors.GetColorByIndex(Palette.IndexOf(recipe.SkinColor));
            var hair = colors.GetColorByIndex(Palette.IndexOf(recipe.HairColor));
            var grades = new List<HeroBody>();
            // AllGrades completes each recipe only when the loop reaches it. For pip, the first
            // body is named pip/0 and has no predecessor; the next is pip/1 and is given pip/0.
            foreach (var body in recipe.AllGrades())
                grades.Add(
                    new HeroBody($"{name}/{grades.Count}", body, animations, grades.LastOrDefault(), skin, hair)
                );
            _heroes.Add(new Hero(name, recipe, [.. grades]));
        }
        _heroes.Sort((a, b) => a.Recipe.Id.CompareTo(b.Recipe.Id));
        // Finds ids below 1 and ids used twice. Two heroes with Id 3, for example, form one group
        // of two, and the message names the file of one of them.
        var ambiguous = _heroes
            .GroupBy(hero => hero.Recipe.Id)
            .FirstOrDefault(heroes => heroes.Key <= 0 || heroes.Count() > 1);
        if (ambiguous != null)
            throw new ContentException($"{ambiguous.Last().Recipe.File}: every hero needs an Id of its own, from 1.");
    }

    public PaletteRecipe Palette { get; }

    /// <summary>All bodies, by hero and grade.</summary>
    public IEnumerable<HeroBody> Bodies => _heroes.SelectMany(hero => hero.Grades);

    /// <summary>Returns the body with a name such as <c>pip/2</c>; <c>pip</c> alone is the lowest grade.</summary>
    public HeroBody Body(string name) => Body(Find(name))!;

    /// <summary>Returns the body that a skin asks for, or null when there is none.</summary>
    public HeroBody? Body(Skin skin) =>
        _heroes.Find(hero => hero.Recipe.Id == skin.Id)?.Grades.ElementAtOrDefault(skin.Grade);

    /// <summary>Returns the bodies of one hero, the lowest grade first; an empty list for an unknown id.</summary>
    public IReadOnlyList<HeroBody> GradesOf(int id)
    {
        foreach (var hero in _heroes)
            if (hero.Recipe.Id == id)
                return hero.Grades;
        return [];
    }

    /// <summary>Returns the material for a skin's body.</summary>
    public Material MaterialOf(Skin skin)
    {
        var material = Body(skin)!.Material;
        if (skin.MetaShader == 0)
            return material;
        // The body's own material must keep its shader, so a copy is changed. MetaShader counts
        // from 1: 1 means Shaders[0], and 0 has already returned the standard material.
        material = material.Copy();
        material.Shader = _heroes.Find(hero => hero.Recipe.Id == skin.Id)!.Recipe.Shaders[skin.MetaShader - 1];
        return material;
    }

    public Skin Find(string name)
    {
        var parts = name.Split('/');
        if (_heroes.Find(hero => hero.Name == parts[0]) is not { } found)
            throw new ContentException(
                $"There is no hero '{parts[0]}'.{Nearest.Hint(parts[0], _heroes.Select(hero => hero.Name))}"
            );
        // Stays 0 for a bare name, where TryParse isn't reached. With three grades, pip/2 passes,
        // while pip/3, pip/x and pip/300, which doesn't fit a byte, throw.
        byte grade = 0;
        return parts.Length == 1 || byte.TryParse(parts[1], out grade) && grade < found.Grades.Length
            ? new Skin
            {
                Id = found.Recipe.Id,
                Grade = grade,
                MetaShader = CharacterSkinReference.ShaderFor(grade, found.Grades.Length, found.Recipe.Shaders.Length),
            }
            : throw new ContentException(
                $"{found.Name} has grades from 0 to {found.Grades.Length - 1}, not '{parts[1]}'."
            );
    }

    /// <summary>Creates all bodies in the background, so that nobody has to wait for them later.</summary>
    public Task Prepare() =>
        Task.Run(() =>
        {
            foreach (var body in Bodies)
                _ = (body.Animations, body.Mesh);
        });

    public void AddTo(TemplateLibrary templates)
    {
        foreach (var body in Bodies)
            templates.Add(Template(body), world => Build(world, body));
    }

    public void AddTo(World world)
    {
        var skins = new Dictionary<int, CharacterSkinReference>();
        var grades = new List<SkinGradeReference>();
        var shaders = new List<MetaShader>();
        foreach (var hero in _heroes)
        {
            // Offsets are taken before this hero's entries are appended, so they point to its
            // first one. If the first hero has 3 grades, the second gets offset 3, and its grade 1
            // is found at index 4.
            skins[hero.Recipe.Id] = new CharacterSkinReference
            {
                SkinId = hero.Recipe.Id,
                DefaultSkinColor = Palette.IndexOf(hero.Recipe.SkinColor),
                DefaultHairColor = Palette.IndexOf(hero.Recipe.HairColor),
                SkinGradesOffset = grades.Count,
                SkinGradesCount = hero.Grades.Length,
                MetaShaderOffset = shaders.Count,
                MetaShaderCount = hero.Recipe.Shaders.Length,
            };
            shaders.AddRange(hero.Recipe.Shaders.Select(shader => new MetaShader(shader)));
            grades.AddRange(hero.Grades.Select(body => new SkinGradeReference(TemplateReference.Of(Template(body)))));
        }
        var tables = world.SetSingleton(new CharacterSkinReferenceMapBlob { Blob = skins });
        world.SetSingleton(new PaletteComponent { Palette = Palette.Bake() });
        world.SetSingleton(new ColorFillSingletonStorage { Data = _fills });
        world.SetSingleton(_curves);
        world.AddBuffer<SkinGradeReference>(tables).CopyFrom([.. grades]);
        world.AddBuffer<MetaShader>(tables).CopyFrom([.. shaders]);
    }

    /// <summary>
    /// Both AddTo methods take the name from here, so that the tables refer to templates that are
    /// registered: pip/2 becomes hero/pip/2.
    /// </summary>
    static string Template(HeroBody body) => $"hero/{body.Name}";

    static Entity Build(World world, HeroBody hero)
    {
        var body = world.Create(LocalTransform.Identity);
        world.Add<LocalToWorld>(body);
        world.Add(body, new SkinnedBody(hero.Skeleton));
        hero.Animations.AddTo(world, body, isPredicted: false);
        // The body itself comes first, so that whoever walks the linked entities, such as
        // UpdateSkinSystem.ShowMeshes, reaches its mesh too.
        var linked = new List<LinkedEntity> { new(body) };
        AddBones(world, body, hero.Skeleton, linked);
        // Only a world that presents meshes gets the mesh and its material properties; elsewhere
        // the body is just skeleton, animations and bones.
        if (world.TrySystem<PresentMeshesSystem>() != null)
        {
            world.Add(body, new RenderMesh(hero.Mesh, hero.Material));
            world.Add(body, new SkinPose());
            world.Add(body, new RenderFilterSettings());
            world.Add<Swinging>(body);
            world.SetEnabled<Swinging>(body, false);
            world.Add(body, new OriginalMaterialData(hero.Material));
            world.Add<SkinColor>(body);
            world.Add<HairColor>(body);
            world.Add<DamageFlashMaterialProperty>(body);
            world.Add<DamageFlashColorMaterialProperty>(body);
            world.Add<FresnelColor>(body);
            world.Add<FresnelPower>(body);
            world.Add<FresnelMultiplier>(body);
            world.Add<DissolveMaterialProperty>(body);
            world.Add(body, new OutlineColorMaterialProperty { Value = Contour });
            world.Add(body, new EnableOutlineProperty { Value = 1 });
            world.Add<EnableVisableOutlineProperty>(body);
            world.Add<HeldBySubjectProperty>(body);
            world.Add(body, new HiddenOutlineColorProperty { Value = Contour });
        }
        // Written last, because AddBones has to add the bones to the list first.
        world.AddBuffer<LinkedEntity>(body).CopyFrom([.. linked]);
        return body;
    }

    /// <summary>
    /// Fills two buffers: BoneEntity in the order of the skeleton and BoneElement in the order of
    /// the human bones. A skeleton bone that no human bone maps to keeps a null entity, so that the
    /// indices still match the skeleton.
    /// </summary>
    static void AddBones(World world, Entity body, Skeleton skeleton, List<LinkedEntity> linked)
    {
        var entities = new BoneEntity[skeleton.Count];
        var bones = new BoneElement[(int)PexaHumanBodyBones.LastBone];
        for (var i = 0; i < bones.Length; i++)
        {
            var bone = (PexaHumanBodyBones)i;
            // This refers to the array's slot, so an entity created below is found again by the
            // next human bone of the same name. LeftEye and RightEye, for example, share the one
            // entity of Face.
            ref var entity = ref entities[skeleton.IndexOf(NameOf(bone))].Value;
            if (entity.IsNull)
            {
                entity = world.Create(LocalTransform.Identity);
                world.Add<LocalToWorld>(entity);
                world.Add<LocalToWorldOverride>(entity);
                // The parent is the body for each bone, not the next bone up the skeleton.
                world.Add(entity, new Parent(body));
                linked.Add(new LinkedEntity(entity));
            }
            bones[i] = new BoneElement(entity, bone);
        }
        world.AddBuffer<BoneEntity>(body).CopyFrom(entities);
        world.AddBuffer<BoneElement>(body).CopyFrom(bones);
    }

    /// <summary>Returns the name of the hero's bone that stands for a human bone. Heroes wear mittens, so all finger
    /// bones become the hand.</summary>
    static string NameOf(PexaHumanBodyBones bone)
    {
        // By the general rule, the side moves to the end: a bone called LeftHand becomes HandL,
        // cut after 4 letters, and RightHand becomes HandR, cut after 5. Names without a side stay
        // as they are.
        var name = bone.ToString();
        var side =
            name.StartsWith("Left") ? "L"
            : name.StartsWith("Right") ? "R"
            : "";
        // The finger case compares enum values, so it relies on the finger bones of both hands
        // lying between these two.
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
