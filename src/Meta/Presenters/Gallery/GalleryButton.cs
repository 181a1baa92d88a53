/*
 * Makes a button model with a literal title whose clicks run the action.
 */
namespace Pexa.Meta.Gallery;

static class GalleryButton
{
    public static ButtonModel Named(string title, Action onClick)
    {
        var model = new ButtonModel(LabelModel.Literal(title));
        model.OnClick.Subscribe(_ => onClick());
        return model;
    }
}
