using Engine.Content;
using Engine.Entities;
using Engine.Netcode;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Client.Character;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Character;
using Pexa.Common.Character.Skins;
using Pexa.Common.Character.Systems;
using Pexa.Common.Input;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Settings;
using Pexa.Common.Palette;
using Pexa.Common.Player;
using Pexa.Common.Requests;
using Pexa.Common.Structs;
using Pexa.Common.Utils;
using Pexa.Utils.Extensions;

namespace Pexa.Tests;

/// <summary>Characters and what they wear.</summary>
public sealed class CharacterLookTests : IDisposable
{
    static readonly SkinContent Skins = new(ContentFolder.Find());

    readonly World world = new("LocalWorld")
    {
        OnError = (_, error) => throw new InvalidOperationException(error.Message, error),
    };
    readonly Entity hero;

    public CharacterLookTests()
    {
        var templates = new TemplateLibrary();
        Skins.AddTo(templates);
        world.UseTemplates(templates);
        Skins.AddTo(world);
        hero = world.Create(Skins.Find("tik"));
        world.Add<ActualSkinData>(hero);
        world.Add<GradeLink>(hero);
        world.Add<WithCleanUpBuffer>(hero);
        world.Add(hero, LocalTransform.Identity);
        world.AddSystems([
            typeof(TemplateLoadSystem),
            typeof(UpdateSkinSystem),
            typeof(UpdateSkinColorSystem),
            typeof(CharacterColorFillSystem),
        ]);
        world.Time = new WorldTime(0, 1 / 60f);
    }

    public void Dispose() => world.Dispose();

    ref ActualSkinData Actual => ref world.Get<ActualSkinData>(hero);
    int Bodies => world.Query<CharacterVisualBody>().Count;

    void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            world.Update();
    }

    [Fact]
    public void A_body_is_seen_from_the_frame_after_it_was_made()
    {
        List<SkinGradeLoadedStatus> seen = [];
        for (var i = 0; i < 3; i++)
        {
            Run(1);
            seen.Add(Actual.LoadingStatus);
        }
        Assert.Equal(
            [
                SkinGradeLoadedStatus.GradeLoading,
                SkinGradeLoadedStatus.GradeWaitForAnimatorInitialization,
                SkinGradeLoadedStatus.GradeLoaded,
            ],
            seen
        );
        Assert.Equal(Actual.GradeEntity, world.Get<GradeLink>(hero).Grade);
    }

    [Fact]
    public void Only_the_latest_wish_becomes_a_body_and_impossible_ones_change_nothing()
    {
        Run(1);
        world.Get<Skin>(hero).Grade = 2;
        Run(4);
        Assert.Equal((1, (byte?)2), (Bodies, Actual.Grade));

        var body = Actual.GradeEntity;
        foreach (var wrong in (Skin[])[new Skin { Id = 6, Grade = 3 }, new Skin { Id = 999 }])
        {
            world.Get<Skin>(hero) = wrong;
            Run(3);
            Assert.Equal((1, body), (Bodies, Actual.GradeEntity));
        }

        world.Get<Skin>(hero) = Skins.Find("gulp");
        Run(1);
        world.Destroy(hero);
        Run(3);
        Assert.Equal(0, Bodies);
    }

    [Fact]
    public void Bodies_have_the_colours_chosen_or_those_of_their_skin()
    {
        Run(3);
        var colors = world.Singleton<PaletteComponent>().Palette;
        world.Add<SkinColor>(Actual.GradeEntity); // as where it is drawn
        world.Add<HairColor>(Actual.GradeEntity);
        Actual.SkinColor = null;
        world.Get<Skin>(hero).HairColor = 1;
        Run(1);
        Assert.Equal(
            colors.GetColorByIndex(Skins.Palette.IndexOf("sky")),
            world.Get<SkinColor>(Actual.GradeEntity).Value
        );
        Assert.Equal(colors.GetColorByIndex(1), world.Get<HairColor>(Actual.GradeEntity).Value);
    }

    [Fact]
    public void A_hit_flashes_and_fades()
    {
        Run(3);
        world.SetSingleton(new WorldContext { SimulationTickRate = 60 });
        world.SetSingleton(new NetworkTime { ServerTick = new NetworkTick(100) });
        world.Add(hero, new LocoStateMachineComponent());
        world.Add(
            hero,
            new ColorFillComponent { StartTick = new NetworkTick(100), Hash = NameHash<ColorFillPreset>.Of("Hit") }
        );
        world.Add<DamageFlashMaterialProperty>(Actual.GradeEntity);
        float[] alphas = [.. new uint[] { 100, 102, 110, 120 }.Select(Flash)];
        Assert.True(
            alphas[0] > 0.4f && alphas[1] > 0.35f && alphas[2] is > 0.02f and < 0.2f && alphas[3] == 0,
            string.Join(", ", alphas)
        );

        float Flash(uint tick)
        {
            world.Singleton<NetworkTime>().ServerTick = new NetworkTick(tick);
            Run(1);
            return world.Get<DamageFlashMaterialProperty>(Actual.GradeEntity).Value;
        }
    }

    [Fact]
    public void Another_shader_is_a_material_of_the_bodys_own_and_goes_with_it()
    {
        var picture = new RenderScene();
        world.Create(new RenderSceneLink(picture));
        world.AddSystems([
            typeof(UpdateMetaShaderSystem),
            typeof(CleanupCharacterRuntimeMaterial),
            typeof(PresentMeshesSystem),
        ]);
        var skins = world.Singleton<CharacterSkinReferenceMapBlob>().Blob;
        var id = world.Get<Skin>(hero).Id;
        skins[id] = skins[id] with { MetaShaderOffset = 1, MetaShaderCount = 1 };
        world.SingletonBuffer<MetaShader>().CopyFrom([new MetaShader(Shaders.Toy), new MetaShader(Shaders.Unlit)]);

        world.Get<Skin>(hero).MetaShader = 1;
        Run(4);
        var mesh = world.Get<RenderMesh>(Actual.GradeEntity);
        Assert.Equal(Shaders.Unlit, picture.Materials.Get(mesh.MaterialId)!.Shader);
        Assert.Equal(Shaders.Hero, mesh.Material!.Shader);

        world.Get<Skin>(hero).MetaShader = 0;
        Run(1);
        Assert.Equal(0, world.Get<RenderMesh>(Actual.GradeEntity).MaterialId);

        world.Get<Skin>(hero) = Skins.Find("tik/1");
        Run(4);
        Assert.Equal(0, picture.Materials.Count);
    }

    [Fact]
    public void Each_emoji_picked_is_shown_once_however_often_its_tick_is_simulated()
    {
        var heads = new List<int>();
        var stage = new SceneStage(new RenderScene());
        stage.Create("Receivers").Add<EmojiEventReceiver>().Show.Subscribe(emoji => heads.Add(emoji.EmojiId));
        world.SetSingleton(new SceneStageLink(stage));
        world.AddSystems([typeof(PlayCharacterEmojiSystem), typeof(EmojiRequestHandlerSystem)]);
        var player = world.Create();
        world.AddBuffer<WheelSlot>(player).CopyFrom([new WheelSlot { Id = 70 }, new WheelSlot { Id = 71 }]);
        world.Add(hero, new PlayerLink { PlayerEntity = player });
        world.Add(hero, new Identity { ID = 3 });
        world.Add(hero, new EmojiRequestComponent());
        world.Add<Simulate>(hero);
        foreach (
            var (tick, slot, before) in ((uint, sbyte, sbyte)[])
                [(10, 1, -1), (10, 1, -1), (11, 1, 1), (12, 0, 1), (13, 7, 0)]
        )
        {
            world.Add(
                hero,
                new CurrentInput
                {
                    Value = { Tick = new NetworkTick(tick), EmojiSlot = slot },
                    PervInput = { EmojiSlot = before },
                }
            );
            Run(1);
        }
        Assert.Equal([71, 70], heads);
    }
}
