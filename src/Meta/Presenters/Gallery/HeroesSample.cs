/*
 * Drives the shared hero renderer from a few buttons and shows its texture in an image. _skin
 * describes the hero in slot 0, and ShowHeroes derives the other two from it. Next and Upgrade
 * change _skin and load again, while the taunt and toy buttons call the renderer directly.
 * SetDependency must run before the start.
 */
using Pexa.Common.Player;
using Pexa.Meta.CharacterRenderer;

namespace Pexa.Meta.Gallery;

/// <summary>Shows what the menus' hero renderer can do: three heroes, their grades and taunts, and a toy.</summary>
sealed class HeroesSample : SceneBehaviour
{
    const int Slots = 3;
    const float SlotWidth = 1.5f;

    ICharacterRenderer _renderer = null!;
    ICharacterDiffRenderer _diff = null!;
    Skin _skin = new() { Id = 1 };
    int _taunt;

    public RawImage Heroes { get; set; } = null!;
    public Label Status { get; set; } = null!;
    public Button Next { get; set; } = null!;
    public Button Upgrade { get; set; } = null!;
    public Button Taunt { get; set; } = null!;
    public Button Stop { get; set; } = null!;
    public Button Toy { get; set; } = null!;

    public void SetDependency(ICharacterRenderer renderer, ICharacterDiffRenderer diff)
    {
        _renderer = renderer;
        _diff = diff;
    }

    protected override void OnStart()
    {
        Heroes.Texture = _renderer.RenderTexture;
        _renderer.UpdateCenter(this, new Vector2(0.5f, 0.67f), 0.56f);
        ShowHeroes();
        Next.Clicked.Subscribe(_ => ShowNext());
        Upgrade.Clicked.Subscribe(_ => ShowNextGrade());
        Taunt.Clicked.Subscribe(_ => _renderer.ShowTaunt(_taunt++));
        Stop.Clicked.Subscribe(_ => _renderer.StopTaunt());
        Toy.Clicked.Subscribe(_ =>
            _renderer.ApplyRenderCustomization(RenderCustomization.DisplayPickup(1, 10, 1.4f, new Vector3(0, 0.6f, 0)))
        );
        // The text first appears once all three sources have given a value, and then follows any
        // change of one.
        _renderer
            .LoadedStatus()
            .CombineLatest(
                _renderer.TauntPlayingState(),
                _renderer.PickupStatus,
                (hero, isTaunting, toy) => $"Hero {hero}, {(isTaunting ? "taunting" : "standing")}, toy {toy}"
            )
            .Subscribe(text => Status.Text = text)
            .EndWith(this);
    }

    void ShowNext()
    {
        // Runs through ids 1 to 8 and back to 1, so the slots together reach id 10. The new skin
        // also drops the grade reached by upgrades.
        _skin = new Skin { Id = _skin.Id % 8 + 1 };
        ShowHeroes();
    }

    void ShowNextGrade()
    {
        var before = _skin;
        // Goes round 0, 1, 2 and back to 0.
        _skin.Grade = (byte)((_skin.Grade + 1) % 3);
        _renderer.SetAndLoadCharacter(new CharacterParams(_skin));
        // Comes after the load, since it animates from the former skin to the one just set.
        _diff.AnimateDiff(before, 0);
    }

    void ShowHeroes()
    {
        for (var slot = 0; slot < Slots; slot++)
        {
            // Slots 0, 1 and 2 stand at x 0, 1.5 and -1.5, which puts the hero of _skin in the
            // middle.
            var side = slot == 2 ? -1 : slot;
            _renderer.SetAndLoadCharacter(
                new CharacterParams(_skin with { Id = _skin.Id + slot }, new Vector3(side * SlotWidth, 0, 0)),
                slot
            );
        }
    }
}
