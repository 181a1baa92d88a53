/*
 * Builds a small world with one hero, whose skin is a wish that the systems turn into a separate
 * body entity over several frames. The tests change the wish or the network time, call Run and
 * compare the body, its colours or its flash with what was asked for. Bodies counts the bodies
 * that exist, which shows whether replaced ones are gone. The loaded skin content is shared by all
 * tests, while world and hero are new for each.
 */
using Engine.Content;
using Engine.Entities;
using Engine.Netcode;
using Engine.Rendering;
using Engine.Transforms;
using Pexa.Client.Character;
using Pexa.Common.Character;
using Pexa.Common.Character.Skins;
using Pexa.Common.Character.Systems;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Settings;
using Pexa.Common.Palette;
using Pexa.Common.Player;
using Pexa.Common.Structs;
using Pexa.Common.Utils;

namespace Client.Tests;

/// <summary>Characters and what they wear.</summary>
public sealed class Looks : IDisposable
{
    static readonly SkinContent Skins = new(ContentFolder.Find());

    readonly World world = new("LocalWorld") { OnError = (_, error) => throw new InvalidOperationException(error.Message, error) };
    readonly Entity hero;

    /// <summary>
    /// The templates are filled and given to the world before the hero is made and any system runs,
    /// since bodies are loaded from them.
    /// </summary>
    public Looks()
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
        world.AddSystems([typeof(TemplateLoadSystem), typeof(UpdateSkinSystem), typeof(UpdateSkinColorSystem), typeof(CharacterColorFillSystem)]);
        world.Time = new WorldTime(0, 1 / 60f);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Fetched at each use, so it shows the state after the latest frame and can also be written
    /// through.
    /// </summary>
    ref ActualSkinData Actual => ref world.Get<ActualSkinData>(hero);
    int Bodies => world.Query<CharacterVisualBody>().Count;

    void Run(int frames)
    {
        for (var i = 0; i < frames; i++) world.Update();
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
        Assert.Equal([SkinGradeLoadedStatus.GradeLoading, SkinGradeLoadedStatus.GradeWaitForAnimatorInitialization, SkinGradeLoadedStatus.GradeLoaded], seen);
        Assert.Equal(Actual.GradeEntity, world.Get<GradeLink>(hero).Grade);
    }

    [Fact]
    public void Only_the_latest_wish_becomes_a_body_and_impossible_ones_change_nothing()
    {
        Run(1);
        // The first body is still loading when the grade changes, so after four frames there must
        // be just one body, of grade 2.
        world.Get<Skin>(hero).Grade = 2;
        Run(4);
        Assert.Equal((1, (byte?)2), (Bodies, Actual.Grade));

        var body = Actual.GradeEntity;
        // Neither a missing grade nor an unknown id may cost the hero the body it has: the entity
        // stays the same.
        foreach (var wrong in (Skin[])[new Skin { Id = 6, Grade = 3 }, new Skin { Id = 999 }])
        {
            world.Get<Skin>(hero) = wrong;
            Run(3);
            Assert.Equal((1, body), (Bodies, Actual.GradeEntity));
        }

        world.Get<Skin>(hero) = Skins.Find("gulp");
        Run(1);
        // The hero goes one frame into the change to another skin, so neither the old body nor the
        // one on its way may be left.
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
        // Hair gets a chosen colour, index 1 of the palette. The skin colour expected is the
        // skin's own, "sky".
        world.Get<Skin>(hero).HairColor = 1;
        Run(1);
        Assert.Equal(colors.GetColorByIndex(Skins.Palette.IndexOf("sky")), world.Get<SkinColor>(Actual.GradeEntity).Value);
        Assert.Equal(colors.GetColorByIndex(1), world.Get<HairColor>(Actual.GradeEntity).Value);
    }

    [Fact]
    public void A_hit_flashes_and_fades()
    {
        Run(3);
        world.SetSingleton(new WorldContext { SimulationTickRate = 60 });
        world.SetSingleton(new NetworkTime { ServerTick = new NetworkTick(100) });
        world.Add(hero, new LocoStateMachineComponent());
        world.Add(hero, new ColorFillComponent { StartTick = new NetworkTick(100), Hash = NameHash<ColorFillPreset>.Of("Hit") });
        world.Add<DamageFlashMaterialProperty>(Actual.GradeEntity);
        // The flash starts at tick 100, so at 60 ticks a second these are 0, 0.03, 0.17 and 0.33 s
        // into it. The ticks must rise, as each call moves the same world on by a frame.
        float[] alphas = [.. new uint[] { 100, 102, 110, 120 }.Select(Flash)];
        Assert.True(alphas[0] > 0.8f && alphas[1] > 0.7f && alphas[2] is > 0.1f and < 0.7f && alphas[3] == 0, string.Join(", ", alphas));

        float Flash(uint tick)
        {
            world.Singleton<NetworkTime>().ServerTick = new NetworkTick(tick);
            Run(1);
            return world.Get<DamageFlashMaterialProperty>(Actual.GradeEntity).Value;
        }
    }
}
