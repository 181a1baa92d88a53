using Engine.Rendering;
using Engine.UI;
using Kestro.UI.Base;

namespace Pexa.Meta.Tests;

/// <summary>Bases of the widget library that no view of the game derives from.</summary>
public sealed class SpareWidgetTests
{
    [Fact]
    public void A_click_closes_the_tooltip_and_still_reaches_the_button_below()
    {
        using var menu = new Menu();
        var heard = new List<string>();
        var below = menu.Add("Below");
        below.Add<Box>();
        below.Add<Button>().Clicked.Subscribe(_ => heard.Add("button"));
        var cover = menu.Add("Cover");
        cover.Add<Box>();
        cover.Add<Closer>().OnClick += () => heard.Add("close");
        menu.Frames();

        menu.Click(0);

        Assert.Equal(["close", "button"], heard);
    }

    [Fact]
    public void A_picture_holds_only_the_texture_that_it_shows()
    {
        using var menu = new Menu();
        var picture = menu.Add("Picture").Add<CountedPicture>();
        picture.imagePath = "first";
        var first = picture.texture;
        Assert.Equal([first], picture.Held);

        var second = new Texture("second", 4, 4);
        picture.texture = second;
        Assert.Equal([second], picture.Held);

        picture.Object.Destroy();
        menu.Frames();
        Assert.Empty(picture.Held);
    }

    sealed class Closer : TooltipCloserCommon<TooltipDataCommon>;

    sealed class CountedPicture : RawImageWrapper
    {
        public List<Texture?> Held { get; } = [];

        protected override void AddTextureToRegistry(Texture used) => Held.Add(used);

        protected override void RemoveTextureFromRegistry(Texture used) => Held.Remove(used);

        protected override Texture LoadTexture(string path) => new(path, 4, 4);
    }
}
