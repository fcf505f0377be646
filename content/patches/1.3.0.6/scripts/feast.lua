return {
  news = "has begun.",
  lanterns = {
    {place = "over the Gate", colour = "red", lit = "at dusk", by = "the watch"},
    {place = "along the reeds", colour = "green", lit = "when the ferry lands", by = "the ferryman"},
    {place = "on the old mill", colour = "yellow", lit = "at the first song", by = "the miller's children"},
    {place = "at the well", colour = "blue", lit = "at midnight", by = "whoever is awake"},
    {place = "on the drake's hill", colour = "white", lit = "last of all", by = "nobody who tells"},
  },
}
