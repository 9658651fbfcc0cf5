/*
 * Opens the news dialog with this event's configuration and ends once the dialog has closed.
 */
#include "story/events/ShowNews.h"

#include "story/news/NewsDialog.h"

namespace Dusktide {

Routine ShowNews::Invoke() const {
    const DialogHandle news = Dialog::OpenDialog<NewsDialog>(NewsConfig);
    co_await Closed(news);
}

} // namespace Dusktide
